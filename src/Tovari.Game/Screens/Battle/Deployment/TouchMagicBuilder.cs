/*
 * Turns taps on the field into spell steps. The touch component waits for battle mode to start,
 * then observes touch ends and passes the field position of each tap to the builder, which checks
 * the selection and position and sends the step to the session. Initialize must run before battle
 * mode starts, because only its subscription leads to the touch observer.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Casts the selected spell where the player taps the field.</summary>
public class TouchMagicBuilder : Component
{
    [TemplateField] private TouchGameFieldManager? touchGameFieldManager;
    [TemplateField] private MagicBuilder magicBuilder;

    private Field? field;
    private bool addedTouchObservers;

    public void Initialize()
    {
        field = touchGameFieldManager!.Field;
        field.StartBattleModeObservers += OnStartBattle;
    }

    protected override void OnDestroy()
    {
        if (field != null)
            field.StartBattleModeObservers -= OnStartBattle;
        // The flag stays false in replays and before battle mode, when there is no observer to
        // remove.
        if (addedTouchObservers && touchGameFieldManager.Exists())
            touchGameFieldManager.RemoveEndTouchObservers(OnTouchEnd, 0);
    }

    private void OnStartBattle()
    {
        if (GameEnvironment.GetGameLogicComponent()!.IsReplayMode)
            return;
        addedTouchObservers = true;
        touchGameFieldManager!.AddEndTouchObservers(OnTouchEnd, 0);
    }

    private void OnTouchEnd(TouchWrapper touch)
    {
        // CreateMagic comes last because it casts as a side effect; the tap is registered only if
        // it succeeds.
        if (field!.IsHQPurchased(false) && DeploymentTouch.IsTap(touch) && magicBuilder.CreateMagic(field, TouchSystem.FieldTouchPos))
            VKUIElementComponentNGUI.RegisterTap(touch.position, ignoresSecondTap: true);
    }
}

public class MagicBuilder : Component
{
    /// <returns>Whether a spell was cast.</returns>
    public bool CreateMagic(Field field, VectorFixedPoint2 position)
    {
        var session = GameEnvironment.GetGameLogicComponent()!;
        // A selected card, a disabled spell or no selection ends here without a message.
        if (session.IsReplayMode || BattleElementComponent.SelectedElement is not Spell { IsEnabledBattle: true } spell)
            return false;
        if (!spell.SpellType.CanExecuteByPosition(field, position))
        {
            // The text asks the player to select a building.
            new NotificationLabelUIAction("建物を選択して下さい。", UIUtils.WARNING_COLOR).Perform(SceneObject);
            return false;
        }
        session.SendAddReplayStep(new SpellEvent(spell.SpellLogicType, position, field.BattlePlayer!.Scheduler.GameTime));
        return true;
    }
}
