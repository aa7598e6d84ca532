# Sourced by ./run and ./test: installs missing packages, configures and builds. KEYLIGHT_QUIET=1 prints nothing
# of it unless it fails.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

# Large blocks of memory come in large pages: without a graphics card, pictures load two to five times as fast.
export GLIBC_TUNABLES=${GLIBC_TUNABLES:-glibc.malloc.hugetlb=1}

say() { [ -n "${KEYLIGHT_QUIET:-}" ] || echo "$@"; }

quietly() {
  if [ -z "${KEYLIGHT_QUIET:-}" ]; then
    "$@"
    return
  fi
  local log
  log=$(mktemp)
  if ! "$@" >"$log" 2>&1; then
    cat "$log" >&2
    rm -f "$log"
    return 1
  fi
  rm -f "$log"
}

install_packages() {
  # Asked of dpkg only when the list or the machine's packages have changed.
  local stamp=build/.packages-ok
  if [ -e "$stamp" ] && [ "$stamp" -nt packages.txt ] && [ "$stamp" -nt /var/lib/dpkg/status ]; then return; fi
  local wanted missing=() name
  wanted=$(grep -v '^#' packages.txt)
  if ! command -v dpkg-query >/dev/null; then
    echo "This system has no Debian packages. Install what packages.txt lists by its own means," >&2
    echo "then build with: cmake -G Ninja -B build -S . && ninja -C build" >&2
    exit 1
  fi
  for name in $wanted; do
    dpkg-query -W -f='${Status}' "$name" 2>/dev/null | grep -q 'ok installed' || missing+=("$name")
  done
  if [ ${#missing[@]} -gt 0 ]; then
    say "Installing: ${missing[*]}"
    local sudo=()
    if [ "$(id -u)" != 0 ]; then
      command -v sudo >/dev/null || { echo "Please install as root: apt-get install ${missing[*]}" >&2; exit 1; }
      sudo=(sudo)
    fi
    quietly "${sudo[@]}" apt-get update
    quietly "${sudo[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends "${missing[@]}"
  fi
  mkdir -p build
  touch "$stamp"
}

configure_and_build() {
  [ -e build/build.ninja ] || quietly cmake -G Ninja -B build -S .
  quietly ninja -C build "$@"
}
