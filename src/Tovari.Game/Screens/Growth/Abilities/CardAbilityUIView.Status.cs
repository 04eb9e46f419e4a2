/*
 * Fills the status part of the card screen: level, values, bars, skill text and special attack
 * icons. UpdateStatus reads each improvable value from the card and from a copy without abilities,
 * and Values and Measure turn such a pair into label and bar settings. The special attack icons
 * are handled last and separately, because they are filled into a grid instead of being set as
 * properties.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>What the card is worth, each value beside what its abilities add to it.</summary>
public partial class CardAbilityUIView
{
    private void UpdateStatus()
    {
        var (card, player, team) = (OwnerCard, GeneralPassivePlayer, GeneralPassiveTeam);
        var type = card.Type;
        // The same card before it learned anything: percentages can't be taken back out of a rounded sum.
        var plain = card.WithAbilities([]);
        // Measure derives the names of its widgets from the first argument: "UnitHp" sets
        // UnitHpLabel, UnitHpUpValueLabel, UnitHpBar and UnitDefaultHpBar. The template has to use
        // the same names.
        UpdateProperties(
        [
            Text("UnitLevelLabel", card.Level.ToString()),
            Text("UnitMaxLevelLabel", "/" + card.CurrentMaxLevel),
            .. Measure("UnitHp", plain.Hp(player, team), card.Hp(player, team), card.FinalMaxHp(player, team)),
            Text("UnitAbilityTitle", type.AbilityValueDescription),
            .. Measure("UnitAbility", plain.AbilityValue(player, team), card.AbilityValue(player, team), card.FinalMaxAbilityValue(player, team)),
            new GUIViewInfo { Name = "UnitSubAbilityLine", Visible = type.HasSubAbilityValueDescription() },
            Text("UnitSubAbilityTitle", type.SubAbilityValueDescription),
            .. Measure("UnitSubAbility", plain.SubAbilityValue, card.SubAbilityValue, card.FinalMaxSubAbilityValue),
            .. Values("UnitSpeed", plain.Velocity(player, team), card.Velocity(player, team)),
            Text("UnitTargetLabel", type.FavoriteDescription),
            Text("UnitBranchLabel", NameUtils.GetName(type.Branch)),
            new GUIViewInfo { Name = "UnitBranchIcon", SpriteName = UIUtils.ToBranchIconSpriteName(type.Branch), MakePixelPerfect = false },
            Text("UnitCountLabel", type.UnitTotalCount.ToString()),
            Text("UnitRangeLabel", type.RoleDescription),
            Text("SkillFlavor", GetSkillText(card)),
        ]);
        UpdateSpecialAttackIconView();
    }

    /// <summary>
    /// With 500 plain and 525 in total, the labels read "500" and "+25". Without an increase the
    /// second one is empty.
    /// </summary>
    private static GUIViewInfo[] Values(string name, int plain, int value) =>
        [Text(name + "Label", plain.ToString()), Text(name + "UpValueLabel", value > plain ? "+" + (value - plain) : "")];

    /// <summary>Two bars: the front one ends where the card's own value does.</summary>
    private static GUIViewInfo[] Measure(string name, int plain, int value, int maximum) =>
    [
        .. Values(name, plain, value),
        new() { Name = name + "Bar", Value = ToRate(value, maximum) },
        new() { Name = name.Replace("Unit", "UnitDefault") + "Bar", Value = ToRate(plain, maximum) },
    ];

    /// <summary>
    /// The cast comes before the division, which would otherwise drop the fraction: 525 of 1000
    /// gives 0.525. A maximum of 0 gives an empty bar instead of a division by zero.
    /// </summary>
    private static float ToRate(int value, int maximum) => maximum > 0 ? Math.Clamp((float)value / maximum, 0, 1) : 0;

    /// <summary>
    /// A card without a skill gets an empty text. Otherwise the type's Symbol must be a whole
    /// number, because int.Parse throws on anything else.
    /// </summary>
    private static string GetSkillText(Card card) => card.Type.SkillType() is not { } skill ? "" : UIUtils.GetCardAbilitySkillDiffFlavor(
        "", int.Parse(card.Type.Symbol!), card.Level, card.Type.EvolutionLevel(),
        card.CardAbility.GetParameterValue(CardAbilityLogicType.UnitSkillLevelUp, AbilityEnemyCategory.None), null, null, skill);

    private void UpdateSpecialAttackIconView()
    {
        var rates = CardAbility.GetSpecialAttackRate(OwnerCard);
        CardSpecialAttackIconComponent.Fill(RootObject!.GetComponentInNamedChild<Grid>("SpecialAttackGrid", includeInactive: true)!, rates);
        RefreshCaches();
        // The label stands in for the icons, so it is visible only if there are no rates.
        UpdateProperty(new GUIViewInfo { Name = "SpecialAttackLabel", Visible = rates.Count == 0 });
    }
}
