/*
 * Puts the battle's mana into optional labels: start-up writes the maximum once, subscribes to
 * mana changes and calls the handler itself so that the first value appears.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the attacker's mana and its maximum.</summary>
public class ManaLabelUIViewComponent : Component
{
    [TemplateField] private Label? ManaLabel;
    [TemplateField] private Label? MaxLabel;

    protected BattlePlayer? battlePlayer;

    protected override void OnStart()
    {
        battlePlayer = GameEnvironment.GetFieldComponent()?.Field.BattlePlayer;
        // Without a battle nothing is subscribed, and the null field makes OnDestroy skip
        // unsubscribing.
        if (battlePlayer == null)
            return;
        if (MaxLabel.Exists())
            MaxLabel.Text = battlePlayer.MaxMana.ToString();
        battlePlayer.ManaChangeObservers += OnValueChange;
        OnValueChange();
    }

    protected override void OnDestroy()
    {
        if (battlePlayer != null)
            battlePlayer.ManaChangeObservers -= OnValueChange;
    }

    /// <summary>
    /// Called only after OnStart has found a battle, so overrides can use battlePlayer without a
    /// check.
    /// </summary>
    protected virtual void OnValueChange()
    {
        if (ManaLabel.Exists())
            ManaLabel.Text = battlePlayer!.Mana.ToString();
    }
}
