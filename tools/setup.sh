# Sourced by ./play and ./check: installs the Debian packages that are missing and configures a build.
set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
cd "$root"

install_packages() {
  local missing=() package
  local installed
  installed=$(dpkg-query -W -f '${db:Status-Abbrev} ${Package}\n' 2>/dev/null | awk '$1 == "ii" {print $2}')
  while read -r package; do
    [[ -z $package || $package == \#* ]] && continue
    grep -qxF "$package" <<<"$installed" || missing+=("$package")
  done <tools/packages.txt
  ((${#missing[@]})) || return 0

  echo "Installing what is missing: ${missing[*]}"
  local as_root=()
  if ((EUID != 0)); then as_root=(sudo); fi
  "${as_root[@]}" apt-get update -qq
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
}

# configure PRESET
configure() {
  if [[ ! -f build/$1/build.ninja ]]; then cmake --preset "$1" >/dev/null; fi
}
