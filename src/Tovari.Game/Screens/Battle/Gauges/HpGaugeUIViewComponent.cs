using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the hit points of a card's platoon, including those of units that are about to be revived.</summary>
public class HpGaugeUIViewComponent : Component
{
    private const float MinVisibleRatio = 0.06f;

    [TemplateField] private ProgressBar slider;
    [TemplateField] private Color healthyColor;
    [TemplateField] private Color hurtColor;
    [TemplateField] private Color dyingColor;

    private readonly List<Unit> units = [];
    private Field? field;
    private Card? card;
    private int max;

    /// <summary>Hit points of the units that are about to be revived.</summary>
    private int futureSum;

    /// <summary>Maximum hit points of the units that are about to be revived.</summary>
    private int futureMax;

    /// <summary>Raised when the platoon has no units left, and none is about to be revived. Can be raised several times.</summary>
    public event Action? AllUnitDeadObservers;

    public void Initialize(Field field, Card card)
    {
        Clear();
        (this.field, this.card, max, futureSum, futureMax) = (field, card, 0, 0, 0);
        Show(1);
        AllUnitDeadObservers = null;
        field.PlacedUnitObservers += OnPutUnit;
        field.RefreshCardHpObservers += OnRefreshCardHp;
    }

    protected override void OnDestroy()
    {
        Clear();
        AllUnitDeadObservers = null;
    }

    private void Clear()
    {
        if (field == null)
            return;
        field.PlacedUnitObservers -= OnPutUnit;
        field.RefreshCardHpObservers -= OnRefreshCardHp;
        field.BattlePlayer!.EndCutinObservers -= OnEndCutin;
        foreach (var unit in units)
        {
            unit.DamagedObservers -= OnHpChanged;
            unit.HealedObservers -= OnHeal;
            unit.DestroyObservers -= OnDestroyUnit;
        }
        units.Clear();
        (field, card) = (null, null);
    }

    private void OnRefreshCardHp(Card card, Pair3<int, int, int> amounts)
    {
        if (card != this.card)
            return;
        (max, futureSum, futureMax) = (amounts.t1, amounts.t2, amounts.t3);
        UpdateSlider();
    }

    private void OnPutUnit(Unit unit)
    {
        // A unit that changes sides is placed again.
        if (unit.OwnerCard != card || units.Contains(unit))
            return;
        units.Add(unit);
        unit.DamagedObservers += OnHpChanged;
        unit.HealedObservers += OnHeal;
        unit.DestroyObservers += OnDestroyUnit;
        max += unit.MaxHp;
        futureSum = Math.Max(0, futureSum - unit.Hp);
        futureMax = Math.Max(0, futureMax - unit.MaxHp);
    }

    private void OnDestroyUnit() => OnHpChanged(0);

    private void OnHpChanged(int amount)
    {
        if (field == null)
            return;
        UpdateSlider();
        if (slider.Value == 0)
            AllUnitDeadObservers?.Invoke();
    }

    /// <summary>Shows the effect of a healing skill only when its cut-in has ended.</summary>
    private void OnHeal(int amount, bool isBeforeCutin)
    {
        if (!isBeforeCutin)
        {
            OnHpChanged(amount);
            return;
        }
        field!.BattlePlayer!.EndCutinObservers -= OnEndCutin;
        field.BattlePlayer.EndCutinObservers += OnEndCutin;
    }

    private void OnEndCutin()
    {
        field!.BattlePlayer!.EndCutinObservers -= OnEndCutin;
        OnHpChanged(0);
    }

    private void UpdateSlider()
    {
        // Excludes units that a trap has thrown out or that have exploded, because they still have hit points when their destruction is reported.
        var sum = units.Where(static unit => unit is { IsDead: false, BattleSide: BattleSide.Attacker }).Sum(static unit => unit.Hp);
        var total = max + futureMax;
        Show(total == 0 ? 0 : Math.Clamp((float)(sum + futureSum) / total, 0, 1));
    }

    private void Show(float ratio)
    {
        // The last hit points would be narrower than a pixel, and an empty bar means that the platoon has fallen.
        slider.Value = ratio == 0 ? 0 : Math.Max(ratio, MinVisibleRatio);
        slider.Bar!.Color = HpGauge.SelectByHitPoints(ratio, healthyColor, hurtColor, dyingColor);
    }
}
