using Velmora;

namespace Tovari;

/// <summary>Tests how cards are combined, improved and sold, and how screens display their values and abilities.</summary>
[Collection("Shared state")]
public sealed class CardGrowthTests : SessionTest
{
    private static Player Player => Player.Instance!;

    private static CardBoxUIView Box => GUIView.CreatedViews.OfType<CardBoxUIView>().Single();

    [Fact]
    public void Double_tap_combines_cards_only_once_and_the_animation_can_be_skipped()
    {
        var milk = Player.Resources.Milk.Amount;
        CardCombineUIAction.CreateCardBoxLeadingToCardCombine();
        Step(0.5f);
        var baseCard = ClickCard(0);
        Step(0.5f);
        Click<CardCombineUIView>("MuitiSelectButton");
        Step(0.5f);
        var material = Box.CardBoxSubview!.InventoryBoxElements.FindIndex(static card => Box.GetDisplayLevel(card) == CardBoxDisableLevel.Enabled);
        ClickCard(material);
        Click<CardBoxUIView>("OkButton");
        Step(0.5f);
        var count = Player.Cards.Count;

        Click<CardCombineUIView>("CombineButton");
        Step(0.5f);
        Click<ConsumptionCardComfirmUIView>("OkButton");
        foreach (var dialog in GUIView.CreatedViews.OfType<ConsumptionCardComfirmUIView>().ToList())
            dialog.RootObject!.FindInChildren("OkButton")!.GetComponent<VKUIButtonComponent>()!.Click();
        Step(0.1f);
        Assert.Equal((count - 1, milk - 10), (Player.Cards.Count, Player.Resources.Milk.Amount));
        Assert.True(baseCard.Level > 1);

        // The first tap skips the animation. The next one returns to the window for combining cards, where no material is selected any more.
        Click<CardCombineUIEffectUIView>("OkButton");
        Assert.Equal(baseCard.Level.ToString(), GetText("NextLevelLabel"));
        Click<CardCombineUIEffectUIView>("OkButton");
        Step(0.5f);
        Assert.IsType<CardCombineUIView>(GUIStackableView.LastViewStack());
        Click<CardCombineUIView>("CombineButton");
        Step(0.5f);
        Assert.Equal((count - 1, milk - 10), (Player.Cards.Count, Player.Resources.Milk.Amount));
    }

    [Fact]
    public void Combine_animation_without_a_level_up_shows_no_next_level()
    {
        var card = Player.Cards[0];
        new CardCombineUIEffectUIAction(card, card.Level, card.Level, card.Exp).Perform();
        Click<CardCombineUIEffectUIView>("OkButton");
        Assert.Null(Scene.Find("NextLevelLabel"));
    }

    [Fact]
    public void Captions_of_the_combine_window_do_not_overlap_the_highest_values()
    {
        var type = Master<CardType>.GetList().MaxBy(static type => type.CombineMaterialExp)!;
        var combine = new CardCombineUIAction();
        combine.Perform();
        combine.View.UpdateInfo(new Card(Player.Id, type, 0, 0, null, 0));
        combine.View.MultiSelect([.. Enumerable.Repeat(combine.View.BaseCard!, CardCombineCommand.MAX_TO_COMBINE)]);
        AssertSeparate("得られる経験", "GetExpLabel", "葡萄酒", "MilkLabel");
    }

    /// <summary>The strongest card has four digits of hit points before and after the training.</summary>
    [Fact]
    public void Values_on_the_combine_result_of_the_strongest_card_do_not_overlap()
    {
        var type = Master<CardType>.GetList().MaxBy(static type => type.Hp().GetMaxValue())!;
        new CardCombineUIEffectUIAction(Card.CreateByLevel(Player.Id, 0, type, type.MaxLv, 0), 1, type.MaxLv, 0).Perform();
        Click<CardCombineUIEffectUIView>("OkButton");
        AssertSeparate("HpLabel", "→", "NextHpLabel", "DiffHpLabel");
    }

    [Fact]
    public void Locking_a_selected_material_removes_it_from_the_combination()
    {
        var combine = new CardCombineUIAction();
        combine.Perform();
        var unprotectedCards = Player.GetUnprotectedCards().Take(4).ToList();
        combine.View.UpdateInfo(unprotectedCards[0]);
        combine.View.MultiSelect(unprotectedCards[1..]);
        unprotectedCards[1].ChangeLock();
        combine.View.CheckTargetAndSelectInfo();
        Assert.Equal([unprotectedCards[2], unprotectedCards[3], null, null, null], combine.View.TargetCards);
        Assert.Single(GUIView.CreatedViews.OfType<MessageBoxUIView>());
    }

    [Fact]
    public void Combine_window_is_updated_after_the_card_changed_in_another_window()
    {
        var card = Player.Cards[0];
        var combine = new CardCombineUIAction();
        combine.Perform();
        combine.View.UpdateInfo(card);
        new CardDetailsUIAction(card, Player, null, previewMode: false).Perform();
        card.SetExpForce(card.GetNeedExpByLevel(5));
        GUIStackableView.BackWindow();
        Assert.Equal("5", combine.View.RootObject!.FindInChildren("LevelLabel")!.GetComponent<Label>()!.Text);
    }

    [Fact]
    public void Missing_milk_can_be_bought_while_combining_cards()
    {
        Player.Resources.Milk.SetAmount(4);
        var combine = new CardCombineUIAction();
        combine.Perform();
        var unprotectedCards = Player.GetUnprotectedCards().Take(2).ToList();
        combine.View.UpdateInfo(unprotectedCards[0]);
        combine.View.MultiSelect([unprotectedCards[1]]);
        Click<CardCombineUIView>("CombineButton");
        Step(0.5f);
        Click<NeedMoreResourceUIView>("OkButton");
        Step(0.5f);
        Click<ConsumptionCardComfirmUIView>("OkButton");
        Step(0.1f);
        Assert.Equal((0, false), (Player.Resources.Milk.Amount, Player.Cards.Contains(unprotectedCards[1])));
    }

    [Fact]
    public void Back_from_limit_break_materials_returns_to_the_card_selection()
    {
        LimitBreakUI.CreatePerform(null);
        Step(0.5f);
        var title = Box.WindowTitle;
        ClickCard(0);
        Step(0.5f);
        Assert.NotEqual(title, Box.WindowTitle);
        Assert.False(Box.RootObject!.FindInChildren("OkButton")!.GetComponent<VKUIButtonComponent>()!.IsEnabled);
        Box.Back();
        Step(0.5f);
        Assert.Equal(title, Box.WindowTitle);
    }

    [Fact]
    public void Card_box_stays_open_after_a_sale_without_the_sold_cards()
    {
        CardMenuUIAction.ShowSellCardBox(null);
        Step(0.5f);
        var (wine, count) = (Player.Resources.Milk.Amount, Player.Cards.Count);
        ClickCard(Box.CardBoxSubview!.InventoryBoxElements.FindIndex(static card => Box.GetDisplayLevel(card) == CardBoxDisableLevel.Enabled));
        Click<CardBoxUIView>("OkButton");
        Step(0.5f);
        Click<SellCardConfirmUIView>("OkButton");
        Step(0.5f);
        Click<ConsumptionCardComfirmUIView>("OkButton");
        Step(0.5f);
        Assert.Equal((wine + 10, count - 1), (Player.Resources.Milk.Amount, Player.Cards.Count));
        Assert.Equal((count - 1, 0), (Box.CardBoxSubview!.InventoryBoxElements.Count, Box.CardBoxSubview.MultiSelectionCards.Count));
    }

    [Fact]
    public void Locked_cards_cannot_be_used_for_limit_breaks_or_combining()
    {
        var card = Player.Cards[0];
        while (Player.GetUnprotectedCards().Count(other => other != card && card.IsLimitBreakMaterial(other)) < card.GetLimitBreakMaterialCount())
            Player.AddCard(Card.CreateByLevel(Player.Id, 0, card.Type, 1, 0), ResourceChangeReason.UNKNOWN);
        Assert.Equal(CardBoxDisableLevel.Enabled, LimitBreakUI.CheckBaseCard(card));
        var extraCards = Player.GetUnprotectedCards().Where(other => other != card && card.IsLimitBreakMaterial(other)).ToList();
        extraCards.Skip(card.GetLimitBreakMaterialCount() - 1).ToList().ForEach(static other => other.ChangeLock());
        Assert.Equal(CardBoxDisableLevel.DisplayDisabled, LimitBreakUI.CheckBaseCard(card));

        var state = CardBoxUIAction.GetMultiCombineMaterialsState(card, static _ => true, static _ => CardBoxDisableLevel.Enabled, static _ => { });
        new CardBoxUIAction(state, CardBoxType.CombineMaterial).Perform();
        Step(0.5f);
        Assert.Equal(CardBoxDisableLevel.Disabled, Box.GetDisplayLevel(extraCards[^1]));
    }

    [Fact]
    public void Cards_for_sale_are_sorted_by_level_and_locked_ones_are_disabled()
    {
        var type = Player.Cards[0].Type;
        Card[] extraCards = [.. new[] { 5, 1, 3 }.Select(level => Card.CreateByLevel(Player.Id, 0, type, level, 0))];
        foreach (var card in extraCards)
            Player.AddCard(card, ResourceChangeReason.UNKNOWN);
        extraCards[2].ChangeLock();
        CardMenuUIAction.ShowSellCardBox(null);
        Step(0.5f);
        var offered = Box.CardBoxSubview!.InventoryBoxElements.FindAll(card => extraCards.Any(other => other == card));
        Assert.Equal(
            [(1, CardBoxDisableLevel.Enabled), (3, CardBoxDisableLevel.Disabled), (5, CardBoxDisableLevel.Enabled)],
            offered.Select(static card => (card!.Level, Box.GetDisplayLevel(card))));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(-1, false)]
    public void Double_tap_pays_for_a_card_ability_only_once(int difference, bool isLearned)
    {
        var card = AddCardWithAbilities();
        var type = card.CardAbility.GetOwnerCardAbilityParamaterTypeList(1)[0];
        var (material, price) = type.UnlockMaterials.First();
        // Twice the price, so that a second payment would be possible.
        foreach (var (id, count) in type.UnlockMaterials)
            Player.ItemBox.AddItem(ItemBox.CategoryType.CardAbilityMaterial, id, count * 2, ResourceChangeReason.CHEAT);
        // Leaves one material less than the price.
        if (!isLearned)
            Player.ItemBox.SubtructItem(ItemBox.CategoryType.CardAbilityMaterial, material, price - difference, ResourceChangeReason.CHEAT);
        var ownedCount = Player.ItemBox.GetItemCount(ItemBox.CategoryType.CardAbilityMaterial, material);
        CardAbilityUIAction.OpenFromBox(card);
        Step(0.5f);
        GUIView.CreatedViews.OfType<CardAbilityUIView>().Single().RootObject!.GetComponentsInChildren<CardAbilityIconComponent>()
            .First(icon => icon.AbilityType == type).SceneObject.GetComponent<VKUIButtonComponent>()!.Click();
        Step(0.5f);
        var button = Scene.Find("UnlockButton")!.GetComponent<VKUIButtonComponent>()!;
        button.Click();
        button.Click();
        Assert.Equal(isLearned, card.CardAbility.IsUnlockedCardAbility(type.Id));
        Assert.Equal(isLearned ? ownedCount - price : ownedCount, Player.ItemBox.GetItemCount(ItemBox.CategoryType.CardAbilityMaterial, material));
    }

    [Fact]
    public void Lock_of_a_card_ability_is_only_darkened_while_books_are_missing()
    {
        var card = AddCardWithAbilities();
        foreach (var (id, count) in card.CardAbility.GetOwnerCardAbilityParamaterTypeList(1)[0].UnlockMaterials)
            Player.ItemBox.AddItem(ItemBox.CategoryType.CardAbilityMaterial, id, count, ResourceChangeReason.CHEAT);
        CardAbilityUIAction.OpenFromBox(card);
        Step(0.5f);
        var locks = GUIView.CreatedViews.OfType<CardAbilityUIView>().Single().RootObject!.GetComponentsInChildren<CardAbilityIconComponent>().ToLookup(
            icon => card.CardAbility.CheckUnlockCardAbility(Player, icon.AbilityType!.Id),
            static icon => icon.SceneObject.GetComponentInNamedChild<SpriteWidget>("Lock")!.Color);
        Assert.Equal([Color.Neutral], locks[CardAbilityUnlockStatus.OK].Distinct());
        Assert.True(Assert.Single(locks[CardAbilityUnlockStatus.MaterialsMissing].Distinct()).G < Color.Neutral.G);
    }

    [Theory]
    [InlineData(10, 10, "")]
    [InlineData(10, 9, "1")]
    public void Sale_shows_how_much_milk_exceeds_the_storage(int price, int freeSpace, string lost)
    {
        var card = Player.GetUnprotectedCards().First();
        Assert.Equal(price, card.GetSellPrice());
        Player.Resources.Milk.SetAmount(Player.Resources.Milk.MaxAmount - freeSpace);
        new SellCardConfirmUIAction([card], static _ => { }).Perform();
        var expected = lost.Length == 0 ? "" : UIStrings.Get("MILK_TANK_FULL", NameUtils.GetDisplayName(ResourceType.Milk) + lost);
        Assert.Equal(expected, GetText("OverErrorLabel"));
    }

    [Theory]
    [InlineData(1, 0, 0, false, "")]
    [InlineData(1, 5, 0, false, "強化済み")]
    [InlineData(2, 0, 0, false, "鍛錬済み")]
    [InlineData(1, 0, 1, false, "上限突破済み")]
    [InlineData(1, 5, 0, true, "研鑽済み")]
    public void Limit_break_warns_about_improved_cards_among_its_materials(int stage, int experience, int limitBreaks, bool hasAbility, string lost)
    {
        var type = Player.Cards[0].Type.GetByEvolutionLevel(stage);
        var material = new Card(Player.Id, type, experience, limitBreaks, hasAbility ? [Master<CardAbilityParamaterType>.GetList()[0].Id] : null, 0);
        var warning = new CardLimitBreakConfirmUIView { SelectedMaterials = [material, material] }.GetWarning();
        Assert.Equal(lost.Length == 0 ? "" : $"注意：{lost}の将兵が消費されます。\n", warning);
    }

    [Fact]
    public void Limit_break_warnings_do_not_overlap_the_buttons()
    {
        var material = new Card(Player.Id, Player.Cards[0].Type.GetByEvolutionLevel(2), 5, 1, null, 0);
        new CardLimitBreakConfirmUIAction(Player.Cards[0], [material], static _ => { }).Perform();
        Step(0.5f);
        var frame = Scene.Find("Frame")!.Transform;
        var warnings = Contents.Measure(Scene.Find("WarningLabel")!, frame)!.Value;
        var button = Contents.Measure(Scene.Find("OkButton")!, frame)!.Value;
        Assert.True(warnings.Min.Y >= button.Max.Y, $"The warnings end at {warnings.Min.Y}, below the upper edge of the buttons at {button.Max.Y}");
    }

    [Fact]
    public void Limit_break_result_shows_the_old_and_the_new_count()
    {
        var card = Player.Cards[0];
        card.ExecuteLimitBreak();
        new CardLimitBreakResultUIAction(card, 0).Perform();
        Assert.Equal(("0/" + Card.MAX_COUNT_OF_LIMIT_BREAK, "1"), (GetText("LimitBreakLabel"), GetText("DiffLimitBreakLabel")));
    }

    [Fact]
    public void Hit_points_of_a_card_are_equal_on_all_screens()
    {
        // The selected card has more than 999 hit points, so the displayed number contains a comma.
        var type = Master<CardType>.GetList().First(static type
            => type.NextCardType() != null && type.Hp().GetMaxValue() >= 1000 && new CardAbility(type, null).IsAvailable);
        var card = Card.CreateByLevel(Player.Id, 0, type, type.MaxLv, 0);
        Player.AddCard(card, ResourceChangeReason.UNKNOWN);
        var combine = new CardCombineUIAction();
        combine.Perform();
        combine.View.UpdateInfo(card);
        new CardDetailsUIAction(card, Player, null, previewMode: false).Perform();
        new CardAbilityUIAction(card, Player, null).Perform();
        new EvolutionDialogUIAction(card, Player.Field.GetAnyMapElement<EvolutionLaboratory>()!).Perform();
        var shown = GUIView.CreatedViews.OfType<GUIStackableView>().Select(static view
            => (view.RootObject!.FindInChildren("UnitHpLabel", includeInactive: true) ?? view.RootObject.FindInChildren("HpLabel", includeInactive: true))!.GetComponent<Label>()!.Text);
        Assert.Equal(Enumerable.Repeat(UIUtils.ToAmount(card.Hp(Player, null)), 4), shown);
    }

    [Fact]
    public void Card_abilities_have_the_same_names_as_on_the_card_details()
    {
        var type = Master<CardType>.GetList().First(static type => new CardAbility(type, null).IsAvailable);
        new CardDetailsUIAction(new Card(Player.Id, type, 0, 0, null, 0), Player, null, previewMode: false).Perform();
        var page = GUIView.CreatedViews.OfType<CardDetailsUIView>().Single().RootObject!.GetComponentsInChildren<Label>(includeInactive: true).Select(static label => label.Text);
        var learned = new CardAbility(type, null).GetOwnerCardAbilityParamaterTypeList(1)
            .Where(static ability => ability.LogicType is CardAbilityLogicType.UnitAbilityUp or CardAbilityLogicType.UnitHpUp or CardAbilityLogicType.UnitMoveSpeedUp)
            .Select(ability => CardAbilityUnlockUIView.Describe(type, ability).Split(' ')[0]).Distinct().ToList();
        Assert.Equal(3, learned.Count);
        Assert.Subset(page.ToHashSet(), learned.ToHashSet<string?>());
    }

    [Fact]
    public void Reinforcement_menu_names_the_ability_of_a_healer_correctly()
    {
        var healer = new Card(Player.Id, Master<CardType>.GetList().First(static type => type.Role == CardRole.Healer), 0, 0, null, 0);
        Resources2.LoadAndInstantiatePrefab(GUITemplatePaths.SELECT_REINFORCEMENT_CARD_MENU).GetComponentInChildren<ReinforcementInfoMenuSubview>()!.UpdateSubview([healer]);
        Assert.Equal(healer.Type.AbilityValueDescription, GetText("UnitAbilityTitle"));
    }

    /// <summary>Checks that texts are next to each other in this order. Each is specified by its object's name or by its text.</summary>
    private static void AssertSeparate(params string[] texts)
    {
        var all = GUIView.CreatedViews.Last().RootObject!.GetComponentsInChildren<Label>();
        var labels = texts.Select(text => all.First(label => label.SceneObject.Name == text || label.Text == text)).ToList();
        foreach (var (left, right) in labels.Zip(labels.Skip(1)))
            Assert.True(left.WorldCorners.Max(static corner => corner.X) < right.WorldCorners.Min(static corner => corner.X), left.Text + right.Text);
    }

    private static Card AddCardWithAbilities()
    {
        var card = Card.CreateByLevel(Player.Id, 0, Master<CardType>.GetList().First(static type => new CardAbility(type, null).IsAvailable), 1, 0);
        Player.AddCard(card, ResourceChangeReason.UNKNOWN);
        return card;
    }

    private static Card ClickCard(int index)
    {
        var list = Box.CardBoxSubview!;
        var card = list.InventoryBoxElements[index]!;
        list.ObjectList[index].GetComponent<VKUIDelayLoadButtonComponent>()!.Click();
        return card;
    }
}
