using Tovari.Engine;

namespace Tovari.Desktop;

/// <summary>Thrown when another instance of the game is using the same data folder.</summary>
public sealed class RunningAlreadyException()
    : IOException($"{DesktopGame.Title} is running already. Two games can't share the saves in {Storage.DataFolder}.");
