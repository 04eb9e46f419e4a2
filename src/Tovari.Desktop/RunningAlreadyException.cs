using Tovari.Engine;

namespace Tovari.Desktop;

/// <summary>Another game has the player's saves.</summary>
public sealed class RunningAlreadyException()
    : IOException($"{DesktopGame.Title} is running already. Two games can't share the saves in {Storage.DataFolder}.");
