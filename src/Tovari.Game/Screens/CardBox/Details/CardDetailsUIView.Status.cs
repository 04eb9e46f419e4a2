/*
 * Fills the status section of the card details and switches between its three pages.
 * InitializeStatusGUIView writes the numbers of the pages in one go, from the current card, its
 * type and the player and team whose generals add bonuses. ChangeStatusView therefore only toggles
 * visibility and buttons, and swaps the text of FlavorLabel. These methods read the view's shared
 * fields, so a card must have been set before they run.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>What the card is worth, on three pages.</summary>
public partial class CardDetailsUIView
{
    /// <summary>
    /// The button of the selected page is disabled, so the player can only pick one of the other
    /// two.
    /// </summary>
    public enum UnitInfomationType
    {
        PlatoonPotential,
        UnitPotential,
        CharacterPotential,
    }

    public void ChangeStatusView(UnitInfomationType type) => UpdateProperties(GetChangeShowStatusGUIViewInfo(type));

    /// <summary>
    /// For example, UnitPotential disables UnitStatusButton, shows UnitStatus and Flavor, hides the
    /// other two pages and puts the description of the card's branch into FlavorLabel.
    /// CharacterPotential uses the card's own flavor text instead and hides the battle type and the
    /// thumbnail.
    /// </summary>
    private IEnumerable<GUIInfo> GetChangeShowStatusGUIViewInfo(UnitInfomationType type)
    {
        var (isPlatoon, isUnit, isCharacter)
            = (type == UnitInfomationType.PlatoonPotential, type == UnitInfomationType.UnitPotential, type == UnitInfomationType.CharacterPotential);
        return
        [
            new GUIControllerInfo { Name = "PlatoonStatusButton", Enabled = !isPlatoon },
            new GUIControllerInfo { Name = "UnitStatusButton", Enabled = !isUnit },
            new GUIControllerInfo { Name = "CharacterStatusButton", Enabled = !isCharacter },
            new GUIViewInfo { Name = "PlatoonStatus", Visible = isPlatoon },
            new GUIViewInfo { Name = "UnitStatus", Visible = isUnit },
            new GUIViewInfo { Name = "CharacterStatus", Visible = isCharacter },
            Text("FlavorLabel", isCharacter ? CurrentCardType.Flavor : UIUtils.GetBranchDescription(CurrentCardType.Branch)),
            new GUIViewInfo { Name = "Flavor", Visible = isUnit },
            new GUIViewInfo { Name = "UnitAbilityStatus", Visible = isPlatoon },
            new GUIViewInfo { Name = "BattleTypeIcon", Visible = !isCharacter },
            new GUIViewInfo { Name = "BattleTypeLabel", Visible = !isCharacter },
            new GUIViewInfo { Name = "UnitThumbnail", Visible = !isCharacter },
        ];
    }

    private void InitializeStatusGUIView()
    {
        // The player and team may be null. The speed then comes from the card type alone, while
        // the other values take the null as it is.
        var (card, type, player, team) = (currentCard, CurrentCardType, generalPassivePlayer, generalPassiveTeam);
        // Null if no picture was loaded for this evolution stage, so the pictures have to be
        // loaded before this method runs.
        var picture = unitTextureDataDic.GetValueOrDefault(type.EvolutionLevel());
        var hasSubAbility = type.HasSubAbilityValueDescription();
        UpdateProperties(
        [
            Text("LevelLabel", currentLevel.ToString()),
            Text("MaxLevelLabel", "/" + card.CurrentMaxLevel),
            new GUIViewInfo { Name = "ExperienceBar", Value = new CombineForecast(card, []).Rate },
            new GUIViewInfo { Name = "CardPicture", UnitTextureData = picture },
            new GUIViewInfo { Name = "FullScreenCardPicture", UnitTextureData = picture },
            Text("EvolutionLabel", type.RarityStar()),
            Text("LimitBreakLabel", card.LimitBreakCount.ToString()),
            Text("MaxLimitBreakLabel", "/" + Card.MAX_COUNT_OF_LIMIT_BREAK),
            new GUIViewInfo { Name = "BattleTypeIcon", SpriteName = UIUtils.ToBranchIconSpriteName(type), MakePixelPerfect = false },
            Text("BattleTypeLabel", NameUtils.GetName(type.Branch)),
            .. Measure("UnitHp", card.Hp(player, team).ToString(), card.Hp(player, team), card.FinalMaxHp(player, team)),
            Text("UnitAbilityTitle", type.AbilityValueDescription),
            .. Measure("UnitAbility", UIUtils.ToAbilityValueString(card, player, team), card.AbilityValue(player, team), card.FinalMaxAbilityValue(player, team)),
            new GUIViewInfo { Name = "UnitSubAbilityLine", Visible = hasSubAbility },
            Text("UnitSubAbilityTitle", type.SubAbilityValueDescription),
            .. Measure("UnitSubAbility", card.SubAbilityValue.ToString(), card.SubAbilityValue, card.FinalMaxSubAbilityValue),
            .. Measure("UnitStrength", card.Strength.ToString(), card.Strength, card.FinalMaxStrength),
            Text("UnitSpeedLabel", (player == null ? type.Velocity : card.Velocity(player, team)).ToString()),
            Text("UnitCountLabel", type.UnitTotalCount.ToString()),
            Text("UnitTargetLabel", type.FavoriteDescription),
            Text("UnitRangeLabel", type.RoleDescription),
        ]);
    }

    /// <summary>
    /// Builds a label and a bar that belong together by name, such as UnitHpLabel and UnitHpBar. A
    /// value of 300 with a maximum of 400 fills the bar to 0.75, and 500 of 400 is cut to 1. A
    /// maximum of 0 gives an empty bar instead of a division by zero.
    /// </summary>
    private static GUIViewInfo[] Measure(string name, string text, int value, int maximum) =>
    [
        Text(name + "Label", text),
        new() { Name = name + "Bar", Value = maximum > 0 ? Math.Clamp((float)value / maximum, 0, 1) : 0 },
    ];

    /// <summary>Against whom the card strikes harder.</summary>
    private void CreateSpecialAttackIcon()
    {
        // An empty result leaves the grid without icons and shows SpecialAttackLabel in their
        // place.
        var rates = CardAbility.GetSpecialAttackRate(currentCard);
        CardSpecialAttackIconComponent.Fill(RootObject!.GetComponentInNamedChild<Grid>("SpecialAttackGrid", includeInactive: true)!, rates);
        RefreshCaches();
        UpdateProperties([new GUIViewInfo { Name = "SpecialAttackLabel", Visible = rates.Count == 0 }]);
    }
}
