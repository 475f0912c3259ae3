#!/usr/bin/env bash
# Names the sources that are not formatted. With --mend it formats them.
set -euo pipefail
CDPATH='' cd "$(dirname "$0")/../.."
sources() { find engine game sample tests tools bench \( -name '*.cpp' -o -name '*.h' \) -print0; }

if [[ ${1:-} == --mend ]]; then
  sources | xargs -0 -n 100 -P "$(nproc)" clang-format-19 -i
  exit
fi
off=$(sources | xargs -0 clang-format-19 --dry-run 2>&1 | sed -n 's/:.*clang-format-violations.*//p' | sort -u)
[[ -z $off ]] && exit
printf 'Not formatted; tools/check/format.sh --mend does it:\n%s\n' "$off"
exit 1
