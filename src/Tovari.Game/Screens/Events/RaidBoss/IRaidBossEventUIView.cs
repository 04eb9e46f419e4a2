using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>A screen of the raid, as its widgets see it.</summary>
public interface IRaidBossEventUIView
{
    RaidBossEventPlayer RaidBossEventPlayer { get; }

    RaidBossEventMap? RaidBossEventMap { get; }

    SceneObject? RootObject { get; }
}
