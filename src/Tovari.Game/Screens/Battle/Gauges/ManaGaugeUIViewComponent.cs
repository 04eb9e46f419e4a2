/*
 * Extends the mana label with a bar of current mana over maximum; a maximum of 0 shows a full bar.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>A <see cref="ManaLabelUIViewComponent"/> with a bar.</summary>
public class ManaGaugeUIViewComponent : ManaLabelUIViewComponent
{
    [TemplateField] private ProgressBar slider;

    protected override void OnValueChange()
    {
        base.OnValueChange();
        slider.Value = battlePlayer!.MaxMana == 0 ? 1 : (float)battlePlayer.Mana / battlePlayer.MaxMana;
    }
}
