using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>The common properties of the raid's main screen and its map screen.</summary>
public interface IRaidBossEventUIView
{
    RaidBossEventPlayer RaidBossEventPlayer { get; }

    RaidBossEventMap? RaidBossEventMap { get; }

    SceneObject? RootObject { get; }
}
