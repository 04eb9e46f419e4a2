/*
 * Shows the battle player's mana as a number and a bar, redrawn through ManaChangeObservers
 * between OnStart and OnDestroy. Without a battle player nothing is subscribed or drawn.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The attacker's mana.</summary>
public class ManaGaugeUIViewComponent : Component
{
    public ProgressBar? slider;
    public Label? label;
    public Label? maxLabel;

    private BattlePlayer? battlePlayer;

    protected override void OnStart()
    {
        battlePlayer = GameEnvironment.GetFieldComponent()?.Field.BattlePlayer;
        if (battlePlayer == null)
            return;
        if (maxLabel.Exists())
            maxLabel.Text = battlePlayer.MaxMana.ToString();
        battlePlayer.ManaChangeObservers += OnValueChange;
        // Draws the starting value without waiting for a change.
        OnValueChange();
    }

    protected override void OnDestroy()
    {
        if (battlePlayer != null)
            battlePlayer.ManaChangeObservers -= OnValueChange;
    }

    private void OnValueChange()
    {
        if (label.Exists())
            label.Text = battlePlayer!.Mana.ToString();
        // 30 of 120 mana gives 0.25. A maximum of 0 gives a full bar instead of a division by
        // zero.
        if (slider.Exists())
            slider.Value = battlePlayer!.MaxMana == 0 ? 1 : (float)battlePlayer.Mana / battlePlayer.MaxMana;
    }
}
