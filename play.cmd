@echo off
rem Sets up, builds and starts the game on Windows: play, or play client, play server, play profile with options.
setlocal
cd /d "%~dp0"
where dotnet >nul 2>nul || (echo The .NET SDK 10 or newer is missing. Get it from https://dotnet.microsoft.com/download & exit /b 1)
where npm >nul 2>nul || (echo Node.js with npm is missing. Get it from https://nodejs.org & exit /b 1)
if exist out\game\Data\hot\hot.json (echo Looking for changes and building them) else echo Building the game for the first time: some minutes. Later starts take seconds.
dotnet build Starter -v m -tl:off -nologo -clp:NoSummary || exit /b 1
if not exist Server\config\profile.local.json powershell -NoProfile -Command "$b = New-Object byte[] 32; [Security.Cryptography.RandomNumberGenerator]::Create().GetBytes($b); New-Item -ItemType Directory -Force Server\config | Out-Null; $f = 'Server\config\profile.local.json'; Set-Content -Encoding ascii $f ('{\"secret\":\"' + (-join ($b | ForEach-Object { $_.ToString('x2') })) + '\"}'); icacls $f /inheritance:r /grant:r ($env:USERNAME + ':F') | Out-Null"

set game=out\game\Harrowdeep.exe
set role=%1
for /f "tokens=1,*" %%a in ("%*") do set options=%%b
if "%role%"=="client" %game% %options% & exit /b
if "%role%"=="server" goto server
if "%role%"=="profile" %game% --profile-service %options% & exit /b

echo Opening the harbour: profile service and sea server, each in a window of its own
start "Saltgrave profile service" /min %game% --profile-service
rem An admin who restarts the sea server ends it with code 0: it comes back.
start "Saltgrave sea server" /min cmd /c "for /l %%i in (0,0,1) do %game% --headless || exit"
echo Starting the game
%game%
echo Saving and closing the harbour
rem Closing their windows asks them to save and end.
taskkill /fi "WINDOWTITLE eq Saltgrave sea server*" >nul
timeout /t 3 /nobreak >nul
taskkill /fi "WINDOWTITLE eq Saltgrave profile service*" >nul
exit /b

:server
%game% --headless %options%
if not %errorlevel%==0 exit /b
rem These only print something.
echo "%options%" | findstr /c:"--missing-texts" /c:"--catalog-dump" >nul || goto server
