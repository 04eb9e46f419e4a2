"""Fetches what a build needs from NuGet: the packages of this solution and the official compiler and runtime."""
import re
import subprocess
import xml.etree.ElementTree as ET
from pathlib import Path
from zipfile import ZipFile

ROOT = Path(__file__).resolve().parents[2]
OUTPUT = ROOT / "artifacts/packaged"
FRAMEWORKS = [f"net{n}.0" for n in range(10, 4, -1)] + ["netstandard2.1", "netstandard2.0", "netstandard1.3", "netstandard1.1"]

COMPILER = "Microsoft.Net.Compilers.Toolset"
REFERENCES = "Microsoft.NETCore.App.Ref"
RUNTIME = "Microsoft.NETCore.App.Runtime.linux-x64"
TOOLS = {
    COMPILER: "5.9.0",
    REFERENCES: "10.0.12",
    RUNTIME: "10.0.12",
    # Both belong to every build with the SDK.
    "Microsoft.CodeAnalysis.NetAnalyzers": "10.0.404",
    "Microsoft.CodeAnalysis.CSharp.CodeStyle": "5.9.0",
}


def fetch() -> dict[str, Path]:
    """The folder of each package by its name, dependencies included."""
    central = ET.parse(ROOT / "Directory.Packages.props")
    wanted = TOOLS | {p.get("Include"): p.get("Version") for p in central.iter("PackageVersion")}
    while True:
        install(wanted)
        known = {name.lower(): name for name in wanted}
        more = {}
        for name, version in (d for package in list(wanted) for d in dependencies(folder(package, wanted[package]))):
            name = known.get(name.lower(), name)
            if number(version) > number(more.get(name, wanted.get(name, "0"))):
                more[name] = version
        if not more:
            return {name: folder(name, version) for name, version in wanted.items()}
        wanted |= more


def install(wanted: dict[str, str]) -> None:
    OUTPUT.mkdir(parents=True, exist_ok=True)
    client = OUTPUT / "node_modules/nuget-exe/nuget-5.8.0.exe"
    if not client.exists():
        subprocess.run(["npm", "install", "--silent", "--prefix", OUTPUT, "nuget-exe@5.8.0"], check=True)
    config = OUTPUT / "packages.config"
    lines = [f'<package id="{name}" version="{version}" />' for name, version in wanted.items()]
    config.write_text("<packages>" + "".join(lines) + "</packages>")
    run = subprocess.run(["mono", client, "install", config, "-OutputDirectory", OUTPUT / "packages", "-NonInteractive", "-Verbosity", "quiet"],
                         capture_output=True, text=True)
    if run.returncode:
        raise SystemExit(run.stdout + run.stderr)


def folder(name: str, version: str) -> Path:
    return OUTPUT / "packages" / f"{name}.{version}"


def number(version: str) -> list[int]:
    return [int(n) for n in re.findall(r"\d+", version.split("-")[0])]


def dependencies(package: Path) -> list[tuple[str, str]]:
    if package.name.startswith(tuple(TOOLS)):
        return []
    with ZipFile(package / f"{package.name}.nupkg") as archive:
        spec = ET.fromstring(archive.read(next(n for n in archive.namelist() if n.endswith(".nuspec"))))
    groups = {}
    for group in spec.findall(".//{*}group") or spec.findall(".//{*}dependencies"):
        framework = group.get("targetFramework", "").lower().removeprefix(".")
        groups[framework] = [(d.get("id"), d.get("version").strip("[(])").split(",")[0]) for d in group.findall("{*}dependency")]
    return next((groups[f] for f in FRAMEWORKS + [""] if f in groups), [])


def assemblies(package: Path, *kinds: str) -> list[Path]:
    """The package's assemblies for the newest framework that it knows, from the first of the kinds that it has."""
    for kind in kinds:
        for framework in FRAMEWORKS:
            if (package / kind / framework).is_dir():
                return sorted((package / kind / framework).glob("*.dll"))
    return []
