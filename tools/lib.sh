# What run, test and the tools share. Each step says in one line what went wrong, after what the failing tool said.

root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." >/dev/null && pwd)  # cd names the folder if there is a CDPATH
cd "$root"

# What root has built belongs to the owner of the checkout, who could otherwise never build again.
hand_over() {
  [[ -O $root ]] || chown -Rh --reference="$root" "$root/build" 2>/dev/null || true  # another build may be at work
}
trap hand_over EXIT

# One cache serves every checkout on the machine, with precompiled headers too.
export CCACHE_BASEDIR=$root CCACHE_NOHASHDIR=1
export CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime

client_packages=(g++ cmake ninja-build ccache mold ca-certificates xdg-utils libsimdjson-dev libssl-dev
  libcurl4-openssl-dev pkg-config libpugixml-dev libsdl2-dev libsdl2-image-dev libfreetype-dev libharfbuzz-dev
  libimgui-dev libstb-dev libpng-dev libgrpc++-dev libprotobuf-dev protobuf-compiler fonts-lato fonts-noto-core
  fonts-noto-cjk fonts-font-awesome fonts-dejavu-core)
test_packages=(libgtest-dev libgmock-dev clang-format git)
bench_packages=(libbenchmark-dev libboost-json1.81-dev)

fail() {
  echo "$(basename "$0"): $*" >&2
  exit 1
}

# install PACKAGE...: installs those that are missing.
install() {
  command -v apt-get >/dev/null || fail "this needs Debian 12, whose apt-get brings the libraries: ${*}"
  local installed missing=() package
  installed=$(dpkg-query -W -f='${Package} ${db:Status-Status}\n' "$@" 2>/dev/null) || true  # it knows not all of them
  for package in "$@"; do
    [[ $'\n'$installed$'\n' == *$'\n'"$package installed"$'\n'* ]] || missing+=("$package")
  done
  ((${#missing[@]})) || return 0
  local as_root=()
  if ((EUID != 0)); then
    { command -v sudo && sudo true; } >/dev/null ||
      fail "run this once as root, or install these packages: ${missing[*]}"
    as_root=(sudo)
  fi
  echo "Installing ${missing[*]}"
  local log
  log=$(mktemp)
  # A new machine may just be updating itself. Of several sources, one may be dead that is not needed.
  until "${as_root[@]}" env LC_ALL=C apt-get update >"$log" 2>&1 || ! grep -q 'Could not get lock' "$log" ||
    ((SECONDS > 1200)); do sleep 2; done
  if ! "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends \
    -o DPkg::Lock::Timeout=1200 "${missing[@]}" >>"$log" 2>&1; then
    tail -n 20 "$log" >&2
    fail "apt-get could not install ${missing[*]}"
  fi
  rm -f "$log"
}

# Passes on what goes wrong. Ninja writes a line for each step; in a terminal they share one, which is gone in the end.
show_build() {
  local line clear=
  [[ ! -t 1 ]] || clear=$'\r\e[K'
  while IFS= read -r line; do
    case $line in
      '['[0-9]*/*']'*) [[ ! $clear ]] || printf '%s' "${clear}Building ${line%%]*}]" ;;
      'ninja: '* | '-- '*) ;;
      *) printf '%s\n' "$clear$line" ;;
    esac
  done
  printf '%s' "$clear"
}

# build NAME TARGET [CMAKE OPTION...]: builds a target in build/NAME. Once that is prepared, ninja sees by itself when
# cmake has to look again.
build() {
  local dir=build/$1 target=$2 prepared_for
  shift 2
  mkdir -p "$dir"
  prepared_for="$root $*"
  if [[ ! -e $dir/build.ninja || $(cat "$dir/prepared_for" 2>/dev/null) != "$prepared_for" ]]; then
    rm -f "$dir/prepared_for"  # until it is whole again
    if ! cmake --fresh -S . -B "$dir" -G Ninja "$@" >"$dir/configure.log" 2>&1; then
      cat "$dir/configure.log" >&2
      fail "cmake could not prepare $dir"
    fi
    echo "$prepared_for" >"$dir/prepared_for"
  fi
  ninja -C "$dir" "$target" | show_build || fail "the build in $dir failed"
  hand_over
}

# Sanitised code takes half the time to compile with few optimisations, and runs fast enough.
quick=("-DCMAKE_CXX_FLAGS_RELWITHDEBINFO=-O1 -g1" -DTAMSIC_TESTS=ON)

# build_tests TARGET [CMAKE OPTION...]: builds it in build/test, with all that finds faults.
build_tests() {
  build test "$@" "${quick[@]}" -DTAMSIC_STRICT=ON -DTAMSIC_SANITISE=address,undefined
}
