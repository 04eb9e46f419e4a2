using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>The data of a raid screen that its components use.</summary>
public interface IRaidBossEventUIView
{
    RaidBossEventPlayer RaidBossEventPlayer { get; }

    RaidBossEventMap? RaidBossEventMap { get; }

    SceneObject? RootObject { get; }
}
