using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Manages the objects that create effects on a field, and the clock by which effects end. The clock runs at home, too. It stops while a battle is
/// paused.
/// </summary>
public class EffectCreaterManager : Component
{
    private Scheduler? scheduler;

    /// <summary>The manager; null if there is none.</summary>
    public static EffectCreaterManager? Instance => World.HasCurrent ? World.Current.State<CurrentManager>().Manager : null;

    public BuildingEffectCreater BuildingEffectCreater { get; private set; } = null!;

    public UnitEffectCreater UnitEffectCreater { get; private set; } = null!;

    public MagicEffectCreater MagicEffectCreater { get; private set; } = null!;

    public Scheduler Scheduler => scheduler!;

    /// <summary>Called for each new field.</summary>
    public void Initialize()
    {
        scheduler = new Scheduler();
        BuildingEffectCreater = SceneObject.AddComponent<BuildingEffectCreater>();
        UnitEffectCreater = SceneObject.AddComponent<UnitEffectCreater>();
        MagicEffectCreater = SceneObject.AddComponent<MagicEffectCreater>();
    }

    public void Reset()
    {
        if (scheduler == null)
            return;
        Scene.DestroyNow(BuildingEffectCreater);
        Scene.DestroyNow(UnitEffectCreater);
        Scene.DestroyNow(MagicEffectCreater);
        scheduler.Clear();
        scheduler = null;
    }

    /// <summary>There should be only one instance. If there are several, the newest one is used.</summary>
    protected override void OnCreate()
    {
        var holder = World.State<CurrentManager>();
        if (holder.Manager != null)
            DebugLog.LogError(nameof(EffectCreaterManager) + "が複数生成された。");
        holder.Manager = this;
    }

    protected override void OnFixedUpdate()
    {
        if (TouchSystem.FieldComponent?.GameLogicComponent is { } session && session.LogicSpeed != FixedPoint.ZERO)
            scheduler?.LogicUpdate();
    }

    protected override void OnDestroy()
    {
        if (World.State<CurrentManager>() is var holder && holder.Manager == this)
            holder.Manager = null;
    }

    private class CurrentManager
    {
        public EffectCreaterManager? Manager { get; set; }
    }
}
