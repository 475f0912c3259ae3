#include "engine/assets/Reader.h"
#include "engine/scene/Template.h"

namespace engine {

// Templates name classes of components and other templates: only the main thread may look these up.
static const bool TEMPLATES_REGISTERED = RegisterReader<Template, Bytes>({
    .endings = {"xml"},
    .read = [](AssetFile& file) { return std::make_shared<Bytes>(std::move(file.bytes)); },
    .finish =
        [](Bytes& xml, const std::string& name) {
          return std::const_pointer_cast<Template>(ReadTemplate(xml, name));
        },
});

}  // namespace engine
