using Tovari.Engine;

namespace Tovari;

/// <summary>The display of a replay: its speeds and the way out.</summary>
public class ReplayMainUIAction : GUISharedViewAction<ReplayMainUIView>
{
    public ReplayMainUIAction()
    {
        AddButton(BattleScreenUIAction.STOP_BUTTON, element => new StopBattleButtonUIAction(View).Perform(element.SceneObject));
        foreach (var (name, speed) in (ReadOnlySpan<(string, int)>)[("PauseButton", 0), ("05xButton", 128), ("1xButton", 256), ("2xButton", 512), ("4xButton", 1024)])
            AddButton(name, _ => SetLogicSpeed(FixedPoint.CreateFromRaw(speed)));
    }

    /// <summary>Sets the pace of the battle, and of what is seen on the field with it.</summary>
    /// <param name="stopEffects">False lets animations go on while the battle stands still.</param>
    /// <returns>The speed until now.</returns>
    public static FixedPoint ChangeLogicSpeed(FixedPoint speed, GameLogicComponent? controller, bool stopEffects)
    {
        controller ??= GameEnvironment.GetGameLogicComponent()!;
        var previous = controller.LogicSpeed;
        controller.LogicSpeed = speed;
        if (GameEnvironment.GetFieldComponent() is not { } field)
            return previous;
        var isStopped = speed == FixedPoint.ZERO;
        if (previous == FixedPoint.ZERO && !isStopped)
        {
            foreach (var emitter in field.SceneObject.GetComponentsInChildren<ParticleEmitter>())
            {
                // Others have ended and must not begin again.
                if (emitter.IsPaused)
                    emitter.Play();
            }
        }
        else if (isStopped && stopEffects)
            field.SceneObject.GetComponentsInChildren<ParticleEmitter>().ForEach(static emitter => emitter.Pause());
        if (isStopped && !stopEffects)
            return previous;
        // Time itself runs faster in a fast battle, and animators with it.
        field.SceneObject.GetComponentsInChildren<Animator>().ForEach(animator => animator.Speed = isStopped ? 0 : 1);
        return previous;
    }

    public void SetLogicSpeed(FixedPoint speed) => ChangeLogicSpeed(speed, GameLogicComponent, stopEffects: true);

    protected override void OnPerform(SceneObject? sender)
    {
        SoundManager.PlayBGM(SoundManager.BattleMusic, SoundScene.BATTLE);
        View.Create();
    }

    private void AddButton(string name, Action<VKUIElementComponent> action) => Properties.Add(new GUIControllerInfo { Name = name, ClickEvent = action });
}

public class ReplayMainUIView : GUIFixedView
{
    public ReplayMainUIView() => TemplatePathList.Add("UI/Prefabs/Statics/MainScene/Panels/Battle/ReplayMain");
}
