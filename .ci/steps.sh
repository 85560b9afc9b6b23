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

no_sdk='The .NET SDK 10 is missing: install it (package dotnet-sdk-10.0, or dotnet.microsoft.com). Other versions can stay beside it.'

# Installs what drawing needs beside the .NET SDK. With "screen": a virtual screen too.
prepare() {
  command -v dotnet >/dev/null || stop "$no_sdk"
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
  local missing=() library known
  # Not through a pipe: grep closes it at the first match, and then ldconfig would sometimes seem to fail.
  known=$(ldconfig -p 2>/dev/null || /sbin/ldconfig -p || true)
  for library in libGL.so.1 libEGL.so.1 libfontconfig.so.1; do
    grep -q "$library" <<<"$known" || missing+=("$library")
  done
  [ "${1:-}" != screen ] || command -v Xvfb >/dev/null || missing+=(Xvfb)
  [ ${#missing[@]} = 0 ] || stop "Missing: ${missing[*]}. Install with your package manager: Mesa with GL and EGL, fontconfig, a colour emoji font${1:+, Xvfb}."
}

# Runs a program that ends together with this script. Bash alone would answer a signal only after the program's end.
run() {
  "$@" </dev/null 9>&- &
  wait $!
}

# Ends the programs of this script that still run. Those started by "timeout" are groups, and may ignore gentler signals.
end_programs() {
  local program
  for program in $(jobs -rp); do
    kill -KILL -- "-$program" 2>/dev/null || kill "$program" 2>/dev/null || true
  done
  wait 2>/dev/null
}
trap end_programs EXIT
trap 'exit 130' INT
trap 'exit 143' TERM

# Two calls at the same time take turns. The second one then finds what the first has built.
lock() {
  [ ! -e build/lock ] || [ -w build/lock ] \
    || stop "What was built here belongs to another user, as after \"sudo ./play\". Make it yours: sudo chown -R $(id -un) \"$PWD\""
  exec 9>build/lock
  command -v flock >/dev/null || return 0
  flock -n 9 && return 0
  say "Waiting for another build …"
  flock 9 &
  wait $!
}
unlock() { exec 9>&-; }

# Does some work, unless no file was changed, added or removed since that was last done: once NAME COMMAND, with a function
# NAME_files that lists what the work reads and writes. Arguments of that function go to find.
once() {
  local list=build/$1.txt files=$1_files
  touch "$list.start"
  # A list with a date in the future was written while the machine's date was wrong. Files that change now would seem older than it.
  if [ -f "$list" ] && [ ! "$list" -nt "$list.start" ] && [ -z "$($files -cnewer "$list")" ] && $files | cmp -s - "$list"; then
    rm "$list.start"
    return 0
  fi
  rm -f "$list"
  "${@:2}"
  $files >"$list"
  # The work may have missed a change that was made meanwhile. Then the next call does it again.
  [ -z "$($files -cnewer "$list.start" -not -path '*/bin/*' -not -path '*/obj/*' -not -path 'build/*')" ] || rm "$list"
  rm "$list.start"
}

package_files() {
  find . \( -name .git -o -name bin -o -path ./build -o -path ./assets \) -prune \
    -o -type f \( -name '*.csproj' -o -name 'Directory.*' -o -name global.json -o -name project.assets.json \) "$@" -print
}
code_files() { find src Directory.* global.json .editorconfig -name obj -prune -o -type f "$@" -print; }
content_files() { find assets src/builder/bin build/content -type f "$@" 2>/dev/null || true; }

# Builds a project or solution. More arguments go to dotnet.
build() {
  once package compile restore Tamsel.slnx
  compile build "$1" --no-restore "${@:2}"
}

# Calls dotnet with a project or solution.
compile() {
  local log=build/$1-$(basename "$2").log
  if run dotnet "$@" -v q -nologo >"$log" 2>&1; then
    # Packages with known weaknesses don't stop the build, but somebody has to hear of them.
    [ "$1" != restore ] || grep -oE 'warning NU190[1-4].*' "$log" | sed 's/ \[.*\]$//' | sort -u >&2 || true
    return 0
  fi
  # The folder of packages or the SDK may have changed since packages were last restored.
  if [ "${3:-}" = --no-restore ] && grep -q 'error NETSDK' "$log"; then
    compile "$1" "$2"
    return 0
  fi
  # "dotnet" can be installed without version 10. "dotnet --version" would also fail if a library is missing, which the log names.
  grep -q '^10\.0\.' <<<"$(dotnet --list-sdks 2>/dev/null || true)" || stop "$no_sdk"
  # The local server needs ASP.NET Core. Some systems, such as Arch Linux, have it in packages of its own.
  ! grep -q 'NETSDK1226.*Microsoft\.AspNetCore\.App' "$log" \
    || stop "ASP.NET Core 10 is missing: install it beside the .NET SDK (packages aspnet-runtime and aspnet-targeting-pack, or those ending with -10.0)."
  # If the log has no such lines, shows its end.
  grep -E 'error|warning' "$log" | sed 's/ \[.*\]$//' | sort -u | sed -n 1,40p >&2 || tail -20 "$log" >&2
  stop "The build failed. All of it: $log"
}

# Checks the authored content and rebuilds what changed of it.
content() {
  say "Checking the content …"
  run dotnet src/builder/bin/Debug/net10.0/Tamsel.Builder.dll || stop "The content has faults: see above."
}

# Builds the game and its content, as far as something has changed.
build_game() {
  lock
  once code build_code
  once content content
  unlock
}

build_code() {
  if [ -d src/app/bin ]; then say "Building the game …"; else say "Building the game. The first time takes a few minutes …"; fi
  # The game's projects need each other in turn. More helpers than these take longer to start than they save.
  build src/app -m:2
}
