#!/usr/bin/env bash
# Installs the print service for the signed-in user of a Mac or Linux computer, and starts it. A second run updates it.
set -euo pipefail

main() {
  origin="${DIZODAD_ORIGIN:-@ORIGIN@}"
  origin="${origin%/}"
  node_version="@NODE_VERSION@"
  program="dizodad-print-bridge.mjs"
  system="$(uname -s)"
  line="================================================================"
  printf '%s\n' "$line" \
    "  Dizodad Universal Direct Print Service v3.1 ($system)" \
    "  Zero Host OS Setup — Desktop, Barcode (ZPL/TSPL), Receipt & USB" "$line"

  # The address goes into files that the system reads.
  if ! [[ "$origin" =~ ^https?://[A-Za-z0-9.:_-]+$|^https?://\[[0-9A-Fa-f:]+\](:[0-9]+)?$ ]]; then
    echo "DIZODAD_ORIGIN must be an address such as https://pos.example.com" >&2
    exit 1
  fi

  if [ "$system" = Darwin ]; then
    folder="$HOME/.dizodad-print"
    mkdir -p "$folder" "$HOME/Library/LaunchAgents"
  else
    folder="$HOME/.local/share/dizodad-print"
    mkdir -p "$folder" "$HOME/.config/systemd/user"
  fi
  work="$(mktemp -d "$folder/download.XXXXXX")"
  trap 'rm -rf "$work"' EXIT

  runtime="$(find_runtime)"
  if [ -z "$runtime" ]; then
    download_runtime
    runtime="$folder/runtime/bin/node"
  fi

  echo "-> Downloading dizodad-print-bridge from $origin..."
  curl -fsSL "$origin/$program" -o "$work/$program"
  curl -fsSL "$origin/$program.sha256" -o "$work/sums"
  verify "$program"
  chmod 755 "$work/$program"
  mv -f "$work/$program" "$folder/$program"

  if [ "$system" = Darwin ]; then start_on_mac; else start_on_linux; fi
  printf '\n%s\n%s\n' \
    "✓ Dizodad Direct Print Service v3.0 is LIVE on http://127.0.0.1:9191" \
    "  Return to Dizodad in your browser — direct host-independent printing is ready!"
}

# The service needs a runtime of a certain age.
is_new_enough() {
  "$1" -e 'const [a, b] = process.versions.node.split("."); process.exit(a > 20 || (a == 20 && b >= 19) ? 0 : 1)' 2>/dev/null
}

find_runtime() {
  for candidate in "$(command -v node || true)" /opt/homebrew/bin/node /usr/local/bin/node "$folder/runtime/bin/node"; do
    if [ -x "$candidate" ] && is_new_enough "$candidate"; then
      echo "$candidate"
      return
    fi
  done
}

download_runtime() {
  case "$(uname -m)" in aarch64 | arm64) processor=arm64 ;; *) processor=x64 ;; esac
  if [ "$system" = Darwin ]; then
    archive="node-v$node_version-darwin-$processor.tar.gz"
  else
    archive="node-v$node_version-linux-$processor.tar.xz"
  fi
  echo "-> Downloading portable runtime $archive (no administrator rights needed)..."
  site="https://nodejs.org/dist/v$node_version"
  curl -fsSL "$site/$archive" -o "$work/$archive"
  curl -fsSL "$site/SHASUMS256.txt" -o "$work/sums"
  verify "$archive"
  mkdir "$work/runtime"
  tar -xf "$work/$archive" -C "$work/runtime" --strip-components=1
  rm -rf "$folder/runtime"
  mv "$work/runtime" "$folder/runtime"
}

# Compares a downloaded file with its line in the list of checksums that was published for it.
verify() {
  wanted="$(awk -v name="$1" '$2 == name || $2 == "*" name { print $1 }' "$work/sums")"
  if command -v sha256sum >/dev/null; then
    found="$(sha256sum "$work/$1")"
  else
    found="$(shasum -a 256 "$work/$1")"
  fi
  if [ -z "$wanted" ] || [ "$wanted" != "${found%% *}" ]; then
    echo "The checksum of $1 is not the published one. Nothing was installed." >&2
    exit 1
  fi
}

start_on_mac() {
  label="$(launch_label)"
  agent="$HOME/Library/LaunchAgents/$label.plist"
  cat >"$agent" <<PLIST
<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
  <key>Label</key><string>$label</string>
  <key>ProgramArguments</key>
  <array><string>$runtime</string><string>$folder/$program</string></array>
  <key>EnvironmentVariables</key>
  <dict><key>DIZODAD_ORIGIN</key><string>$origin</string></dict>
  <key>RunAtLoad</key><true/>
  <key>KeepAlive</key><true/>
</dict>
</plist>
PLIST
  launchctl unload "$agent" 2>/dev/null || true
  launchctl load -w "$agent"
}

# One name whatever address it was installed from, so that a second run replaces the first.
launch_label() { echo "dizodad.printbridge"; }

start_on_linux() {
  cat >"$HOME/.config/systemd/user/dizodad-print-bridge.service" <<UNIT
[Unit]
Description=Dizodad Direct Network Print Service (IPP :631 & TCP :9100)
After=network-online.target

[Service]
Type=simple
ExecStart="$runtime" "$folder/$program"
Restart=always
RestartSec=2
Environment=DIZODAD_BRIDGE_PORT=9191
Environment=DIZODAD_ORIGIN=$origin

[Install]
WantedBy=default.target
UNIT
  if command -v systemctl >/dev/null && systemctl --user daemon-reload 2>/dev/null; then
    stop_detached
    systemctl --user enable --now dizodad-print-bridge.service
    systemctl --user restart dizodad-print-bridge.service
    return
  fi
  stop_detached
  DIZODAD_ORIGIN="$origin" nohup "$runtime" "$folder/$program" >"$folder/bridge.log" 2>&1 </dev/null &
  echo $! >"$folder/bridge.pid"
  sleep 1
  if ! kill -0 "$(cat "$folder/bridge.pid")" 2>/dev/null; then
    cat "$folder/bridge.log" >&2
    exit 1
  fi
}

# Ends the service that an earlier run started. Its number may belong to another program by now.
stop_detached() {
  [ -f "$folder/bridge.pid" ] || return 0
  old="$(cat "$folder/bridge.pid")"
  if tr '\0' ' ' <"/proc/$old/cmdline" 2>/dev/null | grep -qF "$folder/$program"; then
    kill "$old" 2>/dev/null || true
    for _ in 1 2 3 4 5 6 7 8 9 10; do
      kill -0 "$old" 2>/dev/null || break
      sleep 0.2
    done
  fi
  rm -f "$folder/bridge.pid"
}

# Only a script that arrived whole does anything.
main
