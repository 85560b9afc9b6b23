# What play, test, look and .ci/run share: installing, building, checking the content. Sourced, never run.
set -euo pipefail
called_from=$PWD
cd "$(dirname "${BASH_SOURCE[0]}")/.."
export DOTNET_NOLOGO=1 DOTNET_CLI_TELEMETRY_OPTOUT=1
[ -z "${CI:-}" ] || export MSBUILDDISABLENODEREUSE=1
mkdir -p build

trap 'printf "%s: \"%s\" failed in line %s\n" "$0" "$BASH_COMMAND" $LINENO >&2' ERR

say() { printf '%s\n' "$*" >&2; }
stop() { say "$@"; exit 1; }

# Installs what drawing needs beside the .NET SDK. With "screen": a virtual screen too.
prepare() {
  command -v dotnet >/dev/null || stop "The .NET SDK is missing: install version 10 or newer (package dotnet-sdk-10.0, or dotnet.microsoft.com)."
  [ "$(uname)" = Linux ] || return 0
  if command -v apt-get >/dev/null; then
    local wanted=(libgl1 libegl1 libgl1-mesa-dri libxcursor1 libxi6 libxrandr2 fontconfig fonts-noto-color-emoji)
    [ "${1:-}" != screen ] || wanted+=(xvfb)
    local here missing=() package
    here=$(dpkg-query -W -f='${db:Status-Status} ${Package}\n' "${wanted[@]}" 2>/dev/null || true)
    for package in "${wanted[@]}"; do
      grep -qx "installed $package" <<<"$here" || missing+=("$package")
    done
    [ ${#missing[@]} -gt 0 ] || return 0
    [ "$(id -u)" = 0 ] || stop "Some packages are missing. Install them with: sudo apt-get install ${missing[*]}"
    say "Installing ${missing[*]}"
    { apt-get update -qq && DEBIAN_FRONTEND=noninteractive \
        apt-get install -y -qq --no-install-recommends -o DPkg::Lock::Timeout=300 "${missing[@]}"; } >build/install.log 2>&1 </dev/null \
      || { tail -20 build/install.log >&2; stop "Installing failed."; }
    return 0
  fi
  local missing=() library
  for library in libGL.so.1 libEGL.so.1 libfontconfig.so.1; do
    { ldconfig -p 2>/dev/null || /sbin/ldconfig -p; } | grep -q "$library" || missing+=("$library")
  done
  [ "${1:-}" != screen ] || command -v Xvfb >/dev/null || missing+=(Xvfb)
  [ ${#missing[@]} = 0 ] || stop "Missing: ${missing[*]}. Install with your package manager: Mesa with GL and EGL, fontconfig, a colour emoji font${1:+, Xvfb}."
}

# Builds a project or solution. Two calls at the same time take turns.
build() {
  local log
  log=build/build-$(basename "$1").log
  (
    ! command -v flock >/dev/null || flock 9
    # The compiler's helpers stay in memory: they must hold neither the lock nor the caller's output.
    dotnet build "$1" -v q -nologo >"$log" 2>&1 </dev/null 9>&-
  ) 9>build/lock || { grep -E 'error|warning' "$log" | sed 's/ \[.*\]$//' | sort -u | head -40 >&2; stop "The build failed. All of it: $log"; }
}

# Checks the authored content and rebuilds what changed of it.
content() {
  dotnet src/builder/bin/Debug/net10.0/Tamsel.Builder.dll </dev/null || stop "The content has faults: see above."
}

# Lists the files that the game is built from, and those that were built. Arguments go to find.
game_files() {
  find . build/content \( -name .git -o -name obj -o -path ./build -o -path ./tests -o -path ./benchmarks \) -prune \
    -o -type f "$@" -print 2>/dev/null
}

# Builds the game and its content, unless no file was changed, added or removed since that was last done.
build_game() {
  local start=build/start.$$ done=build/game-files.txt
  if [ -f $done ] && [ -z "$(game_files -cnewer $done)" ] && game_files | cmp -s - $done; then
    return 0
  fi
  rm -f $done
  touch $start
  trap "rm -f $start" EXIT
  if [ -d src/app/bin ]; then say "Building the game …"; else say "Building the game. The first time takes a few minutes …"; fi
  build src/app
  say "Checking the content …"
  content
  game_files >$done
  # The compiler may have missed a change that was made while it ran. Then the next call builds again.
  [ -z "$(game_files -cnewer $start -not -path '*/bin/*' -not -path 'build/*')" ] || rm -f $done
  rm -f $start
}
