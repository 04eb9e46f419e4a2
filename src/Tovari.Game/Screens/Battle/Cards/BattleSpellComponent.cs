using Tovari.Engine;

namespace Tovari;

public class BattleSpellComponent : BattleElementComponent
{
    [TemplateField] private SquareCardComponent squareCardComponent;

    private Spell? spell;

    public override void Initialize(IBattleElement elem, BattlePlayer battlePlayer, BattleElementDescriptionComponent? descriptionComponent)
    {
        Element = elem;
        spell = (Spell)elem;
        squareCardComponent.SetSpell(spell.SpellType, spell.Num.ToString(), "");
        spell.OnChangedNumObserver += OnChangedNum;
    }

    public override void OnAssault()
    {
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (spell != null)
            spell.OnChangedNumObserver -= OnChangedNum;
    }

    private void OnChangedNum()
    {
        if (squareCardComponent.Label is { } label)
            label.Text = spell!.Num.ToString();
        if (spell!.Num > 0)
            return;
        squareCardComponent.SetUIWidgetTweenColor(DISABLED_COLOR, false);
        Off();
    }
}
