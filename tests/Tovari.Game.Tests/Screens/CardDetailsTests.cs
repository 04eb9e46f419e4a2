using System.Numerics;
using Velmora;

namespace Tovari;

/// <summary>Tests the card details, the item box, the expansion of the card box, and the display of rewards.</summary>
[Collection("Shared state")]
public sealed class CardDetailsTests : SessionTest
{
    private static Player Player => Player.Instance!;

    [Fact]
    public void Lock_button_is_shown_only_for_cards_of_the_player()
    {
        var card = Player.Cards[0];
        new CardDetailsUIAction(card, Player, null, previewMode: false).Perform();
        Click<CardDetailsUIView>("LockButton");
        Assert.True(card.IsLock);
        Assert.Equal("button_unit_lock", Scene.Find("LockButtonSprite")!.GetComponent<SpriteWidget>()!.SpriteName);

        Click<CardDetailsUIView>("ZoomButton");
        Step(0.5f);
        Assert.Equal("FullScreenCard", World.Module<InterfaceTouchDispatcher>().Find(new Vector2(Screen.Width, Screen.Height) / 2)!.Name);
        new CardDetailsUIAction(new Card(Player.Id, card.Type, 0, 0, [], 0), null, null, previewMode: true).Perform();
        Step(0.5f);
        Assert.All((string[])["LockButton", "ZoomButton", "VoiceButton"], static name => Assert.Null(Scene.Find(name)));
        Assert.All((string[])["SubStoryButton", "NeedEvolutionMaterialsButton"],
            static name => Assert.False(Scene.Find(name)!.GetComponent<VKUIButtonComponent>()!.IsEnabled));
    }

    [Fact]
    public void Large_picture_of_a_card_ends_at_the_lower_edge_of_the_window()
    {
        new CardDetailsUIAction(Player.Cards[0], Player, null, previewMode: false).Perform();
        Click<CardDetailsUIView>("ZoomButton");
        Step(0.5f);
        var picture = Scene.Find("FullScreenCardPicture")!.GetComponent<TextureWidget>()!;
        Assert.Equal(0, GameEnvironment.GetNGUICamera()!.WorldToScreen(picture.WorldCorners[0]).Y, tolerance: 1);
    }

    [Fact]
    public void Card_details_are_updated_after_a_change_in_another_window()
    {
        var card = Player.Cards[0];
        new CardDetailsUIAction(card, Player, null, previewMode: false).Perform();
        new GeneralUIAction().Perform();
        card.AddExp(100_000, ResourceChangeReason.CHEAT);
        GUIStackableView.BackWindow();
        Assert.Equal(card.Level.ToString(), GetText("LevelLabel"));
    }

    [Theory]
    [InlineData(3, 2, "2/")]
    [InlineData(int.MaxValue, 0, "-/-")]
    public void Experience_bar_shows_the_progress_within_the_level(int level, int additionalExp, string text)
    {
        var card = Player.Cards[0];
        card.SetExpForce(card.GetNeedExpByLevel(level) + additionalExp);
        new CardDetailsUIAction(card, Player, null, previewMode: false).Perform();
        Assert.StartsWith(text, GetText("ExperienceLabel"));
    }

    [Fact]
    public void Card_details_describe_the_role_of_the_platoon()
    {
        var card = Player.Cards[0];
        new CardDetailsUIAction(card, Player, null, previewMode: false).Perform();
        Assert.Equal((card.Type.FavoriteDescription, card.Type.RoleDescription), (GetText("UnitTargetLabel"), GetText("UnitRangeLabel")));
    }

    [Fact]
    public void Evolution_stage_without_side_story_has_no_medal()
    {
        var type = Master<CardType>.Get(4000604);
        Player.GotCardTypeIdList = [.. type.Evolutions().Select(static stage => stage.Id)];
        new CardDetailsUIAction(new Card(Player.Id, type, 0, 0, [], 0), Player, null, previewMode: false).Perform();
        Assert.Equal([true, true, true, false], Enumerable.Range(1, 4).Select(static stage => Scene.Find("MedalSprite" + stage) != null));
    }

    [Theory]
    [InlineData(4000601)]
    [InlineData(4001601)]
    [InlineData(4002101)]
    [InlineData(4002201)]
    [InlineData(4002301)]
    [InlineData(4002401)]
    [InlineData(4003101)]
    [InlineData(5000101)]
    [InlineData(5000201)]
    [InlineData(9000001)]
    public void Soldier_stays_within_his_frame_in_the_card_details(int cardType)
    {
        const float BorderShare = 0.03f;
        new CardDetailsUIAction(new Card(Player.Id, Master<CardType>.Get(cardType), 0, 0, [], 0), Player, null, previewMode: false).Perform();
        Step(0.5f);
        var corners = Scene.Find("UnitThumbnail")!.GetComponent<SpriteWidget>()!.WorldCorners;
        var border = (corners[2].X - corners[0].X) * BorderShare;
        var soldier = Scene.Find("UnitSprite")!.GetComponentInChildren<SpriteRenderer>()!;
        for (var time = 0f; time < 2; time += 0.05f)
        {
            World.Step(0.05f);
            var bounds = soldier.Sprite!.Bounds;
            foreach (var corner in (Vector3[])[bounds.Min, bounds.Max])
            {
                var point = Vector3.Transform(corner, soldier.Transform.LocalToWorld);
                Assert.InRange(point.X, corners[0].X + border, corners[2].X - border);
                Assert.InRange(point.Y, corners[0].Y + border, corners[2].Y - border);
            }
        }
    }

    [Fact]
    public void Soldier_fades_in_with_the_card_details()
    {
        new CardDetailsUIAction(Player.Cards[0], Player, null, previewMode: false).Perform();
        World.Step(0.05f);
        var soldier = Scene.Find("UnitSprite")!.GetComponentInChildren<SpriteRenderer>()!;
        Assert.InRange(soldier.Color.A, 0, 0.9f);
        Step(1);
        Assert.Equal(1, soldier.Color.A);
    }

    [Fact]
    public void A_developer_can_open_all_side_stories()
    {
        session.VokSettings.EnableStoryAll = true;
        new CardDetailsUIAction(Player.Cards[0], Player, null, previewMode: false).Perform();
        session.VokSettings.EnableStoryAll = false;
        Assert.All(SideStoryData.Instance.Areas, static area
            => Assert.Equal(area.Stages, Player.StageResults.GetUnlockStageListForSideStoryStage(area, Player.GotCardTypeIdList)));
    }

    [Fact]
    public void Double_tap_buys_a_box_expansion_only_once()
    {
        var (maxCardCount, gems) = (Player.MaxCardCount, Player.Resources.Gems!.Amount);
        new CardBoxUIAction(CardBoxUIAction.GetBasicState(), CardBoxType.CardList).Perform();
        Step(0.5f);
        Click<CardBoxUIView>("ExtensionButton");
        Step(0.5f);
        var ok = GUIView.CreatedViews.OfType<ExpendMaxCardUIView>().Single().RootObject!.FindInChildren("OkButton")!.GetComponent<VKUIButtonComponent>()!;
        ok.Click();
        ok.Click();
        Assert.Equal((maxCardCount + 5, gems - 60), (Player.MaxCardCount, Player.Resources.Gems.Amount));
        Assert.Equal($"{Player.Cards.Count}/{maxCardCount + 5}", GetText("CardNumLabel"));
    }

    [Fact]
    public void Expanding_a_box_of_maximum_size_shows_a_message()
    {
        Player.FinalizeMaxCardCount();
        new CardBoxUIAction(CardBoxUIAction.GetBasicState(), CardBoxType.CardList).Perform();
        Step(0.5f);
        Click<CardBoxUIView>("ExtensionButton");
        Assert.Single(GUIView.CreatedViews.OfType<MessageBoxUIView>());
    }

    [Fact]
    public void Item_box_lists_owned_items_sorted_by_type()
    {
        var box = Player.ItemBox;
        var types = Master<EvolutionMaterialType>.GetList().OrderBy(static type => type.Id).Take(3).ToList();
        Add(types[1], 200_000);
        Add(types[0], 1);
        Add(types[2], 1);
        box.SubtructItem(ItemBox.CategoryType.EvolutionMaterial, types[2].Id, 1, ResourceChangeReason.CHEAT);
        ItemBoxUIAction.CreatePerform(null, [ItemBox.CategoryType.EvolutionMaterial]);
        Step(0.5f);
        var list = GUIView.CreatedViews.OfType<ItemBoxUIView>().Single().Subview!;
        Assert.Equal([types[0].Id, types[1].Id], list.InventoryBoxElements.Select(static item => item!.TypeId));
        Assert.Equal("×99,999", list.ObjectList[1].GetComponentInChildren<SquareCardComponent>()!.Label!.Text);

        void Add(EvolutionMaterialType type, int count) => box.AddItem(ItemBox.CategoryType.EvolutionMaterial, type.Id, count, ResourceChangeReason.CHEAT);
    }

    [Fact]
    public void Empty_item_box_shows_only_its_message()
    {
        var logMessages = new List<string>();
        DebugLog.Received += OnLogged;
        ItemBoxUIAction.CreatePerform(null, [ItemBox.CategoryType.EvolutionMaterial]);
        Step(0.5f);
        var view = GUIView.CreatedViews.OfType<ItemBoxUIView>().Single();
        CheckEmptyMessage();
        MessageBoxUIAction.CreatePopup("題", "文", null);
        Step(0.5f);
        GUIView.CloseByType<MessageBoxUIView>(true);
        Step(0.5f);
        CheckEmptyMessage();
        DebugLog.Received -= OnLogged;
        Assert.Empty(logMessages);

        void CheckEmptyMessage()
        {
            Assert.True(view.RootObject!.FindInChildren("EmptyLabel")!.ActiveInHierarchy);
            Assert.False(view.Subview!.ContentObject!.GetComponentsInChildren<SpriteWidget>().Any(), "Empty slots cover the message");
        }

        void OnLogged(LogEntry entry)
        {
            if (entry.Kind != LogKind.Log)
                logMessages.Add(entry.Text);
        }
    }

    [Theory]
    [InlineData(CardRarity.C, "s")]
    [InlineData(CardRarity.SR, "ssss")]
    public void Skipping_the_reward_animation_shows_the_stars_of_the_last_soldier(CardRarity rarity, string stars)
    {
        var rewards = ItemSet.CreateByCardType(Find(CardRarity.C), 0, 0, 1);
        rewards.Add(ItemSet.CreateByCardType(Find(rarity), 0, 0, 1));
        new RewardUIAction("報酬", rewards).Perform();
        Step(0.1f);
        var view = GUIView.CreatedViews.OfType<RewardUIView>().Single();
        Click<RewardUIView>("SkipButton");
        Step(0.6f);
        Assert.Equal(stars, view.RootObject!.GetComponentInNamedChild<Label>("Stars")!.Text);
        Assert.False(view.RootObject!.FindInChildren("SkipButton", includeInactive: true)!.ActiveSelf);
        Click<RewardUIView>("OkButton");
        Step(1);
        Assert.Empty(GUIView.CreatedViews.OfType<RewardUIView>());

        static int Find(CardRarity rarity) => Master<CardType>.GetList().First(type => type.Rarity == rarity).Id;
    }

    [Theory]
    [InlineData(5)]
    [InlineData(10)]
    public void All_rewards_fit_into_the_narrowest_window(int count)
    {
        const int ScreenWidth = 960;
        const int RewardWidth = 176;
        var rewards = ItemSet.CreateEmpty();
        foreach (var material in Master<EvolutionMaterialType>.GetList().Take(count))
            rewards.AddItem(ItemBox.CategoryType.EvolutionMaterial, material.Id, 1);
        new RewardUIAction("報酬", rewards).Perform();
        var grid = Scene.Find("RewardGrid")!.Transform;
        Assert.Equal(count, grid.Children.Count);
        Assert.All(grid.Children, reward => Assert.InRange((Math.Abs(reward.LocalPosition.X) + RewardWidth / 2) * grid.LocalScale.X, 0, ScreenWidth / 2));
    }

    [Fact]
    public void Stars_of_a_received_card_are_below_it_and_above_the_note()
    {
        var rewards = ItemSet.CreateByFreeGems(50);
        rewards.AddCard(4000601, 0, 0, null, 1);
        new RewardUIAction("報酬", rewards, "金\n小麦").Perform();
        // The window opens with an animation of its size, and then the stars appear.
        Step(2);
        var card = Scene.Find("RewardGrid")!.Transform.Children[1];
        var stars = Scene.Find("Stars")!.GetComponent<Label>()!;
        Assert.Equal(card.Position.X, stars.Transform.Position.X, 0.001f);
        Assert.InRange(Scene.Find("RewardNote")!.GetComponent<Label>()!.WorldCorners[2].Y, float.MinValue, stars.WorldCorners[0].Y);
    }
}
