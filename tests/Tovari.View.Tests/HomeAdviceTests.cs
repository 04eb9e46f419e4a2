namespace Tovari;

/// <summary>Tests the advice on the home screen, with the game's own table of advice.</summary>
[Collection("Shared state")]
public sealed class HomeAdviceTests : SessionTest
{
    /// <summary>A type of which a new player has no card.</summary>
    private const int NEW_CARD_TYPE_ID = 9100101;

    /// <summary>A stage of the second chapter that requires no building.</summary>
    private const int UNRESTRICTED_STAGE_ID = 203;

    /// <summary>A stage that requires a mortar of level 3, which is displayed as 4.</summary>
    private const int MORTAR_STAGE_ID = 401;

    private readonly BuildMainUIView home;

    public HomeAdviceTests()
    {
        WaitUntil(() => !Loader.IsLoading);
        home = GUIViewNGUI.GetFirstView<BuildMainUIView>()!;
    }

    private static Player Player => Tovari.Player.Instance!;

    [Fact]
    public void Home_advice_matches_the_currently_possible_actions()
    {
        // There is no advice about the free team slot yet, because all other cards have the same type as one in the team.
        Assert.Contains("城を改良できます", GetAdvice());
        Player.AddCard(new Card(Player.Id, Master<CardType>.Get(NEW_CARD_TYPE_ID), 0, 0, null, 0), ResourceChangeReason.INITIALIZE);
        Assert.Contains("部隊に空き", GetAdvice());
        NaviSystem.Instance.IsOpenedEditTeam = true;
        Assert.Contains("城を改良できます", GetAdvice());
        // The advice returns after a change of the player, because the new one hasn't opened his team yet.
        NaviSystem.Instance.ObserveNewCards(new Player(Player.Id + 1, "", fillField: false));
        Assert.Contains("部隊に空き", GetAdvice());
        NaviSystem.Instance.IsOpenedEditTeam = true;
        // No builder is free now, so the advice is to fight instead of upgrading the castle.
        Player.Resources.Builders.SetAmount(0);
        Assert.Contains("次の戦い", GetAdvice());

        // After the first chapter, the daily tweet quest is recommended before the next stage.
        var stages = SinglePlayerData.Instance.Areas.SelectMany(static area => area.Stages).TakeWhile(static stage => stage.id != UNRESTRICTED_STAGE_ID);
        foreach (var stage in stages)
            Player.StageResults.Overwrite(stage.id, new(3, null));
        Player.NotPlaySingleStageId = UNRESTRICTED_STAGE_ID;
        Assert.Contains("今日の任務", GetAdvice());
        Player.QuestData.Update(QuestConditionType.Tweet, []);
        Assert.Contains("新しい戦い", GetAdvice());
    }

    [Fact]
    public void Free_team_slot_is_recommended_only_if_provisions_suffice_for_a_platoon()
    {
        var isAdvised = NaviSystem.Instance.CheckVisible(NaviSystem.ConditionType.EDIT_TEAM)!;
        var newcomer = new Card(Player.Id, Master<CardType>.Get(NEW_CARD_TYPE_ID), 0, 0, null, 0);
        Player.AddCard(newcomer, ResourceChangeReason.INITIALIZE);
        Assert.True(isAdvised(Player));
        var team = Player.SelectedTeam;
        while (Player.GetMaxMana() - team.TotalCost(Player) >= newcomer.Size(Player, team))
            team.CardList.Find(static card => !card.IsFinalEvolution)!.Evolve();
        Assert.False(team.IsMax);
        Assert.False(isAdvised(Player));
    }

    [Fact]
    public void Card_training_is_recommended_only_while_a_card_can_gain_experience()
    {
        var quests = Player.QuestData;
        // Completing these quests unlocks the daily quest and provides cards to train with.
        foreach (var id in (int[])[103, 104])
        {
            var condition = quests.GetQuest(id)!.Conditions[0];
            quests.SetGlobalCount(condition.ConditionId, condition.CompleteCount);
            quests.GetQuest(id)!.ClaimReward(Player, needsRoom: true);
            quests.RefreshQuests(false);
        }
        var isAdvised = NaviSystem.Instance.CheckVisible(NaviSystem.ConditionType.COMPLETE_COMBINE_DAILY_QUEST)!;
        Assert.True(isAdvised(Player));
        Player.Cards.ForEach(static card => card.AddExp(int.MaxValue, ResourceChangeReason.UNKNOWN));
        Assert.False(isAdvised(Player));
    }

    [Fact]
    public void Collecting_gold_is_recommended_for_half_full_mines_while_storage_has_room()
    {
        var isAdvised = NaviSystem.Instance.CheckVisible(NaviSystem.ConditionType.GET_GOLD)!;
        var (wallet, stock) = (Player.Resources.Gold, ((ResourceProduceBuilding)Player.Field.GetBuildingByBuildingType(VKBuildingType.GoldMine)!).StoredResource);
        wallet.SetAmount(0);
        stock.SetAmount(stock.MaxAmount / 2 - 1);
        Assert.False(isAdvised(Player));
        stock.SetAmount(stock.MaxAmount / 2);
        Assert.True(isAdvised(Player));
        wallet.SetAmount(wallet.MaxAmount);
        Assert.False(isAdvised(Player));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Advice_text_uses_the_full_width_if_it_has_no_button(bool hasButton)
    {
        Player.Resources.Builders.SetAmount(0);
        var stock = ((ResourceProduceBuilding)Player.Field.GetBuildingByBuildingType(VKBuildingType.GoldMine)!).StoredResource;
        stock.SetAmount(hasButton ? 0 : stock.MaxAmount);
        Assert.Contains(hasButton ? "次の戦い" : "吹き出し", GetAdvice());
        var (text, button) = (Find<Label>("NavigationMessage"), Find<Widget>("NavigationDestinationButton"));
        Assert.Equal((hasButton, 2), (button.SceneObject.ActiveSelf, text.Layout.Lines.Count));
        var end = text.WorldCorners.Max(static corner => corner.X);
        Assert.Equal(hasButton, end < button.WorldCorners.Min(static corner => corner.X));
        Assert.True(end < button.WorldCorners.Max(static corner => corner.X));

        T Find<T>(string name) where T : Component => home.RootObject!.GetComponentInNamedChild<T>(name, includeInactive: true)!;
    }

    [Fact]
    public void Idle_builders_are_offered_the_cheapest_building()
    {
        // The gold doesn't suffice for upgrading the castle.
        Player.Resources.Gold.SetAmount(300);
        Assert.Contains("商店を建てませんか", GetAdvice());
    }

    [Fact]
    public void Advice_about_a_building_required_by_a_stage_opens_the_shop()
    {
        NaviSystem.Instance.IsOpenedEditTeam = true;
        var castle = Player.Field.Castle!;
        Player.Field.OverwriteMapElement(castle, 3, castle.MapPosition, BuildingState.Normal, DateTime.UnixEpoch);
        foreach (var stage in (int[])[101, 102, 103, 104, 105, 201, 202, 203, 204])
            Player.StageResults.UpdateResult(stage, new(3, null), TimeService.UtcNow);
        // Enough for a mortar. The castle can't be upgraded until the player has won stage 205.
        Player.Resources.Gold.SetAmount(40000);
        Assert.Contains("次の戦いへ進むには、\n迫撃砲が要ります", GetAdvice());
        home.CurrentNaviCache!.ExecuteAction(Player, home.RootObject);
        Step(0.5f);
        Assert.IsType<DefenceBuildingShopUIView>(GUIStackableView.LastViewStack());
    }

    /// <summary>The stage requires only one mortar of a certain level, so upgrading the others would waste time.</summary>
    [Fact]
    public void Upgrade_advice_for_a_stage_selects_the_building_closest_to_its_requirement()
    {
        var isAdvised = NaviSystem.Instance.CheckVisible(NaviSystem.ConditionType.UPGRADE_BUILDING_FOR_STORY)!;
        foreach (var stage in SinglePlayerData.Instance.Areas.SelectMany(static area => area.Stages).TakeWhile(static stage => stage.id != MORTAR_STAGE_ID))
            Player.StageResults.UpdateResult(stage.id, new(3, null), TimeService.UtcNow);
        Player.Field.OverwriteMapElement(Player.Field.Castle!, 8, Player.Field.Castle!.MapPosition, BuildingState.Normal, DateTime.UnixEpoch);
        Player.Resources.Gold.Initialize(1000000, 1000000);
        var mortars = Array.ConvertAll([0, 2, 2], level =>
        {
            var mortar = Player.Field.CreateMapElement(Player.Field.Castle!.MapPosition, MapType.Mortar, 0, level, findEmpty: true)!;
            mortar.InitializeCommonContext();
            return mortar;
        });
        Assert.True(isAdvised(Player));
        NaviSystem.GoToBuildingForStory(Player);
        Assert.Same(mortars[1], Assert.Single(session.FieldComponent!.SelectedMapElements).MapElement);
        // While a mortar is being upgraded to the required level, the stage requires no other upgrade.
        mortars[2].StartUpgrade();
        Assert.False(isAdvised(Player));
    }

    /// <summary>The home screen is loaded again when the player has used an item.</summary>
    [Fact]
    public void Reloaded_home_screen_hides_its_advice_while_building_buttons_are_open()
    {
        var town = session.FieldComponent!;
        Assert.True(town.TryBuildMapElement(MapElementMasterGetter.Get((int)VKBuildingType.Cannon, Player.Field.MapElementMasterType)));
        Step(0.5f);
        session.ReturnToBuildMode(false, null);
        Step(1);
        WaitUntil(() => !Loader.IsLoading);
        Assert.Empty(town.SelectedMapElements);
        Assert.True(town.SelectBuilding(Player.Field.Castle!, null));
        Step(0.5f);
        var reloadedHome = GUIViewNGUI.GetFirstView<BuildMainUIView>()!;
        Assert.NotSame(home, reloadedHome);
        // The game does the same when a window is closed.
        reloadedHome.Show();
        Step(0.5f);
        Assert.False(reloadedHome.RootObject!.FindInChildren(BuildMainUIView.NAVIGATION_NAME, includeInactive: true)!.ActiveSelf);
    }

    [Fact]
    public void Advice_button_selects_its_building_and_hides_the_advice_until_deselected()
    {
        NaviSystem.Instance.IsOpenedEditTeam = true;
        GetAdvice();
        home.CurrentNaviCache!.ExecuteAction(Player, home.RootObject);
        Step(0.5f);
        Assert.Same(Player.Field.Castle, Assert.Single(session.FieldComponent!.SelectedMapElements).MapElement);
        var advice = home.RootObject!.FindInChildren("Navigation", includeInactive: true)!;
        Assert.False(advice.ActiveSelf);
        session.FieldComponent.SelectedMapElements[0].EndMovement(true);
        Step(0.5f);
        Assert.True(advice.ActiveSelf);
    }

    [Fact]
    public void Returning_from_the_team_opened_by_advice_leads_to_the_card_menu()
    {
        Player.AddCard(new Card(Player.Id, Master<CardType>.Get(NEW_CARD_TYPE_ID), 0, 0, null, 0), ResourceChangeReason.INITIALIZE);
        GetAdvice();
        home.CurrentNaviCache!.ExecuteAction(Player, home.RootObject);
        Step(0.5f);
        Assert.IsType<EditTeamUIView>(GUIStackableView.LastViewStack());
        GUIStackableView.BackWindow();
        Assert.IsType<CardMenuUIView>(GUIStackableView.LastViewStack());
    }

    private string GetAdvice()
    {
        home.OpenNavigationContents();
        return home.CurrentNaviCache!.GetMessage(Player);
    }
}
