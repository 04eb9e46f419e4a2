using Tovari.Engine;

namespace Tovari;

/// <summary>The screen of a replay, with buttons for its speed and a stop button.</summary>
public class ReplayMainUIAction : GUISharedViewAction<ReplayMainUIView>
{
    private static readonly (string Button, FixedPoint Speed)[] Speeds =
    [
        ("PauseButton", FixedPoint.ZERO),
        ("05xButton", FixedPoint.CreateFromRaw(128)),
        ("1xButton", FixedPoint.ONE),
        ("2xButton", FixedPoint.CreateFromRaw(512)),
        ("4xButton", FixedPoint.CreateFromRaw(1024)),
    ];

    public ReplayMainUIAction()
    {
        OnClick(BattleScreenUIAction.STOP_BUTTON, button => new StopBattleButtonUIAction(View).Perform(button));
        foreach (var (button, speed) in Speeds)
            OnClick(button, () => SetLogicSpeed(speed));
    }

    /// <summary>Sets the speed of the battle and of the animations on the field.</summary>
    /// <param name="controller">The session; null for the current one.</param>
    /// <param name="stopEffects">Whether a speed of 0 also stops the animations.</param>
    /// <returns>The previous speed.</returns>
    public static FixedPoint ChangeLogicSpeed(FixedPoint speed, GameLogicComponent? controller, bool stopEffects)
    {
        controller ??= GameEnvironment.GetGameLogicComponent()!;
        var previous = controller.LogicSpeed;
        controller.LogicSpeed = speed;
        var isStopped = speed == FixedPoint.ZERO;
        SoundManager.SetLoopsMuted(isStopped);
        if (GameEnvironment.GetFieldComponent() is not { } field)
            return previous;
        if (previous == FixedPoint.ZERO && !isStopped)
        {
            foreach (var emitter in field.SceneObject.GetComponentsInChildren<ParticleEmitter>())
            {
                // Play would restart emitters that have ended.
                if (emitter.IsPaused)
                    emitter.Play();
            }
        }
        else if (isStopped && stopEffects)
            field.SceneObject.GetComponentsInChildren<ParticleEmitter>().ForEach(static emitter => emitter.Pause());
        if (isStopped && !stopEffects)
            return previous;
        // Speeds other than 0 are set by the time scale, which also applies to animators.
        field.SceneObject.GetComponentsInChildren<Animator>().ForEach(animator => animator.Speed = isStopped ? 0 : 1);
        return previous;
    }

    public void SetLogicSpeed(FixedPoint speed)
    {
        ChangeLogicSpeed(speed, GameLogicComponent, stopEffects: true);
        foreach (var (button, buttonSpeed) in Speeds)
            View.UpdateProperty(Picture(button, buttonSpeed == speed ? "button" : "button_teal"));
        View.UpdateProperty(Visible("Paused", speed == FixedPoint.ZERO));
    }

    protected override void OnPerform(SceneObject? sender)
    {
        SoundManager.PlayBGM(SoundManager.BattleMusic, SoundScene.BATTLE);
        View.Create();
    }
}

public class ReplayMainUIView : GUIFixedView
{
    public ReplayMainUIView() => TemplatePathList.Add(GUITemplatePaths.REPLAY_MAIN_SCREEN);

    protected override void OnCreated()
    {
        base.OnCreated();
        if (GameEnvironment.GetFieldComponent() is { } field)
            RootObject!.GetComponentInChildren<TownAreaComponent>()?.Initialize(field);
    }
}

public class ReplayProgressComponent : UpdatableMonoBehaviour
{
    [TemplateField] private ProgressBar bar;

    public override void FastUpdate()
    {
        if (GameEnvironment.GetGameLogicComponent() is { Field.BattlePlayer: { } battle })
            bar.Value = (float)battle.Scheduler.GameTime / Math.Max(1, battle.EventRecorder.FinalGameTime);
    }
}
