# Installs the print service for the signed-in user of a Windows computer, and starts it. A second run updates it.
$ErrorActionPreference = 'Stop'
$ProgressPreference = 'SilentlyContinue'

& {
  $origin = if ($env:DIZODAD_ORIGIN) { $env:DIZODAD_ORIGIN } else { '@ORIGIN@' }
  $origin = $origin.TrimEnd('/')
  $nodeVersion = '@NODE_VERSION@'
  $program = 'dizodad-print-bridge.mjs'
  $line = '=' * 64
  Write-Host $line -ForegroundColor Cyan
  Write-Host '  Dizodad Universal Direct Print Service v3.1 (Windows)' -ForegroundColor Cyan
  Write-Host '  Zero Host OS Setup - Desktop, Barcode (ZPL/TSPL), Receipt & USB' -ForegroundColor Cyan
  Write-Host $line -ForegroundColor Cyan

  # The address goes into a script that Windows runs.
  if ($origin -notmatch '^https?://(\[[0-9A-Fa-f:]+\]|[A-Za-z0-9._-]+)(:[0-9]+)?$') {
    throw 'DIZODAD_ORIGIN must be an address such as https://pos.example.com'
  }
  [Net.ServicePointManager]::SecurityProtocol = [Net.ServicePointManager]::SecurityProtocol -bor [Net.SecurityProtocolType]::Tls12

  $folder = Join-Path $env:LOCALAPPDATA 'DizodadPrint'
  New-Item -ItemType Directory -Force -Path $folder | Out-Null
  $work = Join-Path $folder ('download-' + [Guid]::NewGuid().ToString('N'))
  New-Item -ItemType Directory -Force -Path $work | Out-Null

  # Downloads a file and compares it with its line in the list of checksums that was published for it.
  function Get-VerifiedFile($address, $sums, $name) {
    $file = Join-Path $work $name
    Invoke-WebRequest -UseBasicParsing -Uri "$address/$name" -OutFile $file
    $list = Join-Path $work 'sums.txt'
    Invoke-WebRequest -UseBasicParsing -Uri "$address/$sums" -OutFile $list
    $wanted = Get-Content $list | ForEach-Object { , ($_ -split '\s+\*?') } |
      Where-Object { $_[1] -eq $name } | ForEach-Object { $_[0] } | Select-Object -First 1
    $found = (Get-FileHash -Algorithm SHA256 -Path $file).Hash
    if (-not $wanted -or $wanted -ne $found) {
      throw "The checksum of $name is not the published one. Nothing was installed."
    }
    $file
  }

  function Test-Runtime($path) {
    if (-not $path -or -not (Test-Path $path)) { return $false }
    $version = [Version]((& $path --version).TrimStart('v'))
    $version -ge [Version]'20.19.0'
  }

  try {
    $portable = Join-Path $folder 'runtime\node.exe'
    $installed = (Get-Command node.exe -ErrorAction SilentlyContinue | Select-Object -First 1).Source
    $runtime = @($installed, $portable) | Where-Object { Test-Runtime $_ } | Select-Object -First 1
    if (-not $runtime) {
      Write-Host '-> Downloading a portable runtime (no administrator rights needed)...'
      $name = "node-v$nodeVersion-win-x64"
      $archive = Get-VerifiedFile "https://nodejs.org/dist/v$nodeVersion" 'SHASUMS256.txt' "$name.zip"
      Expand-Archive -Path $archive -DestinationPath $work -Force
      if (Test-Path (Join-Path $folder 'runtime')) { Remove-Item -Recurse -Force (Join-Path $folder 'runtime') }
      Move-Item (Join-Path $work $name) (Join-Path $folder 'runtime')
      $runtime = $portable
    }

    Write-Host "-> Downloading dizodad-print-bridge from $origin..."
    $file = Get-VerifiedFile $origin "$program.sha256" $program
    Move-Item -Force $file (Join-Path $folder $program)
  } finally {
    Remove-Item -Recurse -Force $work -ErrorAction SilentlyContinue
  }

  # The service notes its own number, by which the next run ends it. The number may belong to another program by now.
  $pidFile = Join-Path $folder 'bridge.pid'
  if (Test-Path $pidFile) {
    $old = Get-CimInstance Win32_Process -Filter "ProcessId = $([int](Get-Content $pidFile -TotalCount 1))" -ErrorAction SilentlyContinue
    if ($old -and $old.CommandLine -like "*$program*") { Stop-Process -Id $old.ProcessId -Force }
    Remove-Item -Force $pidFile
  }

  $startup = Join-Path $env:APPDATA 'Microsoft\Windows\Start Menu\Programs\Startup'
  New-Item -ItemType Directory -Force -Path $startup | Out-Null
  $script = Join-Path $startup 'DizodadPrintBridge.vbs'
  # Windows reads such a script as ASCII, and a user's name may have other letters: the folder is named by its variable.
  $local = { param($path) $path.Replace($env:LOCALAPPDATA, '%LOCALAPPDATA%') }
  $service = & $local (Join-Path $folder $program)
  $node = & $local $runtime
  $number = & $local $pidFile
  $lines = @(
    'Set shell = CreateObject("WScript.Shell")',
    "shell.Environment(""PROCESS"")(""DIZODAD_ORIGIN"") = ""$origin""",
    "shell.Environment(""PROCESS"")(""DIZODAD_BRIDGE_PID_FILE"") = shell.ExpandEnvironmentStrings(""$number"")",
    "shell.Run """"""$node"""" """"$service"""""", 0, False"
  )
  Set-Content -Path $script -Value $lines -Encoding Ascii
  Start-Process wscript.exe -ArgumentList "`"$script`"" -WindowStyle Hidden

  Write-Host ''
  Write-Host 'SUCCESS! Dizodad Direct Print Service v3.0 is active on http://127.0.0.1:9191!' -ForegroundColor Green
  Write-Host 'Return to Dizodad in your browser - direct host-independent printing is ready!'
}
