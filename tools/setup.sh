# Sourced by ./play and ./check: installs the Debian packages that are missing and configures a build.
set -euo pipefail
root=$(CDPATH='' cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
cd "$root"
# Caches lie with the build where there is no home folder.
export XDG_CACHE_HOME=${XDG_CACHE_HOME:-~/.cache}
{ mkdir -p "$XDG_CACHE_HOME" && [[ -w $XDG_CACHE_HOME ]]; } 2>/dev/null || XDG_CACHE_HOME=$root/build/cache
# Signs that mean something to ninja, CMake or a shell: nothing would build, or everything at each start.
if [[ $root == *[\'\&*?^\<\>\|\`\;\"\\\$#\[\]]* ]]; then
  link=$XDG_CACHE_HOME/silver-bell-folder-$(stat -c %i .)
  ln -sfn "$root" "$link"
  cd "$link"
fi
# The system's own tools and libraries, whatever stands before them: a build keeps their paths, and environments come
# and go.
export PATH=/usr/bin:/bin:$PATH
unset VIRTUAL_ENV CONDA_PREFIX PYTHONHOME PYTHONPATH ${!CMAKE_@} ${!PKG_CONFIG@} ${!Python3_@} \
  CFLAGS CXXFLAGS LDFLAGS CPATH CPLUS_INCLUDE_PATH LIBRARY_PATH
export PYTHONUTF8=1  # the sources are UTF-8, whatever the locale

# tell "What is being done" COMMAND...
# Runs a long command and shows its lines, but of a build's steps only how far it is. Never silent for long.
tell() {
  local what=$1 began=$SECONDS
  shift
  echo "$what"
  NINJA_STATUS='[%f of %t] ' "$@" 2>&1 | {
    local line part='' steps='' told=$SECONDS status
    while :; do
      status=0
      IFS= read -r -t 2 line || status=$?
      part+=$line
      if ((status == 0)); then
        if [[ $part =~ ^\[([0-9]+\ of\ [0-9]+)\] ]]; then
          steps=", step ${BASH_REMATCH[1]}"
        elif [[ $part != ninja:\ Entering* ]]; then
          echo "$part"
          told=$SECONDS
        fi
        part=''
      elif ((status <= 128)); then
        [[ -z $part ]] || echo "$part"
        break
      fi
      if ((SECONDS - told >= 6)); then
        echo "  $what: $((SECONDS - began)) s$steps"
        told=$SECONDS
      fi
    done
  }
}

quietly() { "$@" >/dev/null; }

# build PRESET [TARGET]...
build() {
  # Memory in huge pages saves compilers a sixth of their time.
  tell "Building" env GLIBC_TUNABLES="${GLIBC_TUNABLES:-glibc.malloc.hugetlb=1}" ninja -C "build/$1" "${@:2}"
  trap - EXIT
  settle "$1"
}

# begin PRESET
# Ninja goes by names and dates. A build begins anew where these mislead: the project was moved or copied, files were
# written while the clock was ahead, the compiler is another one, whose own headers keep their dates, or the computer
# went down meanwhile, which takes the bytes of new files.
begin() {
  local boot home ahead compiler
  boot=$(cat /proc/sys/kernel/random/boot_id 2>/dev/null) || true
  home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$1/CMakeCache.txt" 2>/dev/null) || true
  mkdir -p "build/$1"
  # Each start writes ninja's and ctest's own notes; their dates mislead nobody.
  ahead=$(find . "build/$1" \( -name build -o -name .git -o -name '.ninja_*' -o -name Testing \) -prune -o \
    -type f -writable -newermt '10 minutes' -print -exec touch {} + 2>/dev/null) || true
  compiler=$(stat -Lc %Y /usr/bin/clang++-19)  # each revision has its date, wherever and whenever it is installed
  if [[ ! -f build/$1/build.ninja || ! $home -ef . || $ahead ||
    $(cat "build/$1/.compiler" 2>/dev/null) != "$compiler" || $(readlink "build/$1/.under-way") != ?("$boot".*) ]]; then
    find "build/$1/" -mindepth 1 ! -name .under-way -delete
    echo "$compiler" >"build/$1/.compiler"
  fi
  ln -sfn "$boot.$$" "build/$1/.under-way" 2>/dev/null || true  # never half written, even on a full disk
  trap "trap '' HUP; settle $1" EXIT  # what is done by then stays, also when Ctrl+C closes the terminal
}

# settle PRESET
# Nobody waits for it: a busy disk may take its time. Another start may have begun by then, whose mark stays.
settle() {
  {
    sync -f "build/$1" || true
    [[ $(readlink "build/$1/.under-way") != *".$$" ]] || rm -f "build/$1/.under-way"
    sync -f "build/$1"  # or a power cut would bring it back
  } &>/dev/null &
}

# prepare PRESET
prepare() {
  expect_writable "$1"
  install_packages
  begin "$1"
  [[ build/$1/build.ninja -nt CMakePresets.json ]] || tell "Preparing the build" quietly cmake --preset "$1"
}

expect_writable() {
  mkdir -p build 2>/dev/null || true
  local folder
  for folder in build "build/$1" build/media; do
    [[ -w $folder || ($folder != build && ! -e $folder) ]] && continue
    echo "Everything is built in $root/build, but you may not write to $folder. Take a copy of the project that is yours." >&2
    exit 1
  done
}

# install_packages [MORE]...
install_packages() {
  command -v dpkg-query >/dev/null || { echo "This needs Debian 12 or 13." >&2; exit 1; }
  local missing=() package installed known halves
  installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p')
  while read -r package; do
    [[ -z $package || $package == \#* ]] && continue
    grep -qxF "$package" <<<"$installed" || missing+=("$package")
  done < <(cat tools/packages.txt; printf '%s\n' "$@")
  ((${#missing[@]})) || return 0

  add_headers
  echo "Installing what is missing: ${missing[*]}"
  if ((EUID != 0)) && ! { command -v sudo >/dev/null && sudo true; }; then  # asks for the password in peace
    printf 'You cannot use sudo here. Run this as root, then start again:\n\n  apt-get update && apt-get install -y --no-install-recommends %s\n' \
      "${missing[*]}" >&2
    exit 1
  fi
  tell "Fetching the list of packages" apt_get update || true  # a source of the player's may be gone, and not needed
  known=${#missing[@]}
  add_headers  # there may have been no list before
  ((${#missing[@]} == known)) || echo "Also missing: ${missing[*]:known}"
  # What was broken off while it was unpacked, apt only unpacks again when it is told to.
  mapfile -t halves < <(dpkg-query -W -f '${db:Status-Eflag} ${binary:Package}\n' | sed -n 's/^reinstreq //p')
  ((${#halves[@]} == 0)) || tell "Unpacking again: ${halves[*]}" apt_get install --reinstall -y "${halves[@]}"
  tell "Installing ${#missing[@]} packages" apt_get install -y --no-install-recommends "${missing[@]}"
}

# add_headers
# Libraries from backports, as Mesa for a new graphics card, need headers from there: they join what is missing.
add_headers() {
  local debian header
  debian=$(sed -n 's/^VERSION_CODENAME=//p' /etc/os-release)
  while read -r header; do
    [[ " ${missing[*]} " == *" $header "* ]] || missing+=("$header")
  done < <(LC_ALL=C apt-get -s install --no-install-recommends "${missing[@]}" 2>/dev/null |
    sed -nE "s,^ (\S+) : Depends: .* but \S+~bpo\S+ is to be installed$,\1/$debian-backports,p")
}

# apt_get COMMAND...
# As root, and without questions, which nobody would see. Waits for other programs that install or update something,
# as a fresh desktop does by itself, and first finishes what was broken off.
apt_get() {
  local run=(env LC_ALL=C DEBIAN_FRONTEND=noninteractive) began=$SECONDS said waits='' finished=''
  ((EUID == 0)) || run=(sudo "${run[@]}")
  until said=$("${run[@]}" apt-get -qq -o Dpkg::Options::=--force-confold "$@" </dev/null 2>&1); do
    if [[ $said == *'dpkg --configure -a'* && ! $finished ]]; then
      finished=yes
      echo "Finishing an installation that was broken off"
      "${run[@]}" dpkg --force-confold --configure -a </dev/null &>/dev/null || true
    elif [[ $said == *'Could not get lock'* ]] && ((SECONDS - began < 600)); then
      [[ $waits ]] || echo "Waiting for another program that is installing or updating something"
      waits=yes
      sleep 2
    else
      "${run[@]}" apt-get -s "$@" 2>/dev/null | sed -n '/unmet/,$p' || true  # which packages are at odds
      grep -vE '^(\(Reading|Selecting|Preparing|Unpacking|Setting up)' <<<"$said" || true
      return 1
    fi
  done
  grep '^W:' <<<"$said" || true  # as when there is no network
}
