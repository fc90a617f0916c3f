@echo off
rem Sets up, builds and starts the game on Windows: play, or play client, play server, play profile with options.
setlocal
cd /d "%~dp0"
set trouble=The .NET SDK 10 or newer is missing. Get it from https://dotnet.microsoft.com/download
dotnet --list-sdks 2>nul | findstr /r "^1[0-9]\." >nul
if not %errorlevel%==0 goto failed
set trouble=Node.js with npm is missing. Get it from https://nodejs.org
where npm >nul 2>nul
if not %errorlevel%==0 goto failed

rem .ci\Harbour.cs holds this file as long as the game runs, and its logs lie beside.
set trouble=The game runs already: play client joins it.
if "%1"=="" del out\logs\running 2>nul
if "%1"=="" if exist out\logs\running goto failed

if exist out\game\Data\hot\hot.json (echo Looking for changes and building them) else echo Building the game for the first time: some minutes. Later starts take seconds.
set trouble=The game could not be built.
dotnet build Starter -v m -tl:off -nologo -clp:NoSummary
if not %errorlevel%==0 goto failed
set trouble=The folder Server\config for the servers' settings could not be made.
if not exist Server\config md Server\config
if not exist Server\config goto failed

set game=out\game\Harrowdeep.exe
set run=
if "%1"=="" set run=dotnet run .ci\Harbour.cs
if "%1"=="client" set run=%game%
if "%1"=="server" set run=%game% --headless
if "%1"=="profile" set run=%game% --profile-service
set trouble=Usage: play, or play client, play server, play profile with options
if not defined run goto failed
set trouble=It ended with an error.
for /f "tokens=1,*" %%a in ("%*") do set options=%%b
:run
%run% %options%
if not %errorlevel%==0 goto failed
if not "%1"=="server" exit /b 0
rem An admin who restarts the sea server ends it with code 0: it comes back. These two only print something.
echo "%options%" | findstr /c:"--missing-texts" /c:"--catalog-dump" >nul
if not %errorlevel%==0 goto run
exit /b 0

:failed
rem After a double click this window closes with the last line.
echo.
echo %trouble%
pause
exit /b 1
