/*
 * Opens the stage map, the chapter list, the team editor, battles and replays inside a simulated
 * game session and checks what the player would see. A typical test first writes progress or a
 * screen size into the shared game state, then performs a UI action, lets time pass, and reads
 * widgets by name or through the list of created views. The order matters, because the tests check
 * the state a view shows after opening. Small helpers at the end write stage results, open the map
 * and look up buttons. Layout tests convert world positions to pixels and compare them with the
 * window or with the areas that the interface leaves free.
 */
using System.Numerics;
using Velmora;

namespace Tovari;

/// <summary>Tests the selection of a stage and a team, and the view of the base at the start of a battle or replay.</summary>
[Collection("Shared state")]
public sealed class StageMapTests : SessionTest
{
    [Theory]
    [InlineData(0, "はじめての見張り番", true, null)]
    [InlineData(1, "盗まれたりんご", true, null)]
    [InlineData(2, "丸太橋の通せんぼ", true, null)]
    [InlineData(4, "山賊たちの宴会", true, null)]
    public void Stage_map_opens_at_the_latest_available_stage(int cleared, string title, bool canStart, string? condition)
    {
        // With n stages won, the map is expected to select stage n + 1: 0 wins lead to the first
        // title and 4 wins to the fifth.
        CompleteStages(cleared);
        OpenMap();
        Assert.Equal(title, GetText("StoryName"));
        Assert.Equal(canStart, FindButton("Start_Button").IsEnabled);
        // An absent label counts as null, so the rows with null demand that no requirement text
        // exists at all, not that it is empty.
        Assert.Equal(condition, Scene.Find("ReleaseConditionLabel") == null ? null : GetText("ReleaseConditionLabel"));
    }

    [Fact]
    public void Stage_map_background_is_visible_before_its_texts_fade_in()
    {
        // The home base is hidden immediately, so without the map's background the screen would be black for a moment.
        new SelectStageUIAction().Perform();
        // No frame runs between the action and this check, so these are the values at the very
        // start. OpenMap would already let 0.1 seconds pass.
        Assert.Equal((1, 0), (Scene.Find("Map")!.GetComponent<Widget>()!.FinalAlpha, Scene.Find("StoryMainName")!.GetComponent<Widget>()!.FinalAlpha));
    }

    [Fact]
    public void Start_button_is_visible_in_a_narrow_window()
    {
        // The device is replaced before the map opens, so that the map is opened at this size.
        World.Module<Drawing>().Device = new NullDevice(960, 1080);
        OpenMap();
        Step(1);
        var camera = GameEnvironment.GetNGUICamera()!;
        // Only the horizontal position matters here: each corner of the button must lie between
        // the left edge at 0 and the right edge at 960 pixels.
        Assert.All(Scene.Find("Start_Button")!.GetComponent<Widget>()!.WorldCorners, corner => Assert.InRange(camera.WorldToScreen(corner).X, 0, 960));
    }

    [Theory]
    [InlineData(960, 1080)]
    [InlineData(1920, 540)]
    public void Stage_map_fills_the_space_between_the_bars_at_every_aspect_ratio(int width, int height)
    {
        World.Module<Drawing>().Device = new NullDevice(width, height);
        OpenMap();
        Step(1);
        var (map, header, footer) = (GetCorners("Map"), GetCorners("HeaderBar"), GetCorners("FooterBar"));
        // The map must be at least as wide as the header on both sides.
        Assert.True(map.Min.X <= header.Min.X && map.Max.X >= header.Max.X);
        // Vertically an overlap is enough: the map begins below the top edge of the footer and
        // ends above the bottom edge of the header, so no gap remains next to either bar.
        Assert.True(map.Min.Y < footer.Max.Y && map.Max.Y > header.Min.Y);

        static (Vector3 Min, Vector3 Max) GetCorners(string name)
        {
            var corners = Scene.Find(name)!.GetComponent<Widget>()!.WorldCorners;
            // Takes the smallest and largest value of each coordinate separately, so the order of
            // the corners doesn't matter. Corners at (-2, 1), (3, 1), (3, 5) and (-2, 5) give (-2,
            // 1) and (3, 5).
            return (corners.Aggregate(Vector3.Min), corners.Aggregate(Vector3.Max));
        }
    }

    [Fact]
    public void Next_chapter_can_be_opened_after_the_previous_one_is_completed()
    {
        CompleteStages(1);
        OpenMap();
        Assert.Null(Scene.Find("ArrowRightSprite"));
        GUIView.CreatedViews.OfType<SelectStageUIView>().Single().Back();
        Step(0.5f);

        var first = SinglePlayerData.Instance.Areas[0];
        // CompleteStages counts from the first stage of the first chapter, so this number covers
        // exactly that chapter.
        CompleteStages(first.Stages.Count);
        // Names a stage of the first chapter explicitly, so that the right arrow has to lead from
        // there to the second chapter.
        new SelectStageUIAction(first.Stages[0].id).Perform();
        Step(0.1f);
        FindButton("ArrowRight").Click();
        // The first stage of the next chapter still requires a higher castle level.
        Assert.Equal(("？？？", false, true), (GetText("StoryName"), FindButton("Start_Button").IsEnabled, Scene.Find("ArrowLeftSprite") != null));
        FindButton("ArrowLeft").Click();
        // Stages that the player has won stay open, even without the buildings that they require.
        Assert.Equal((first.Stages[^1].name, true, null), (GetText("StoryName"), FindButton("Start_Button").IsEnabled, Scene.Find("ArrowLeftSprite")));
    }

    [Fact]
    public void Stage_map_sounds_only_if_a_touch_has_an_effect()
    {
        SoundManager.Create();
        SoundManager.Load();
        CompleteStages(SinglePlayerData.Instance.Areas[0].Stages.Count);
        OpenMap();
        Step(0.5f);
        // Both checks below read this one source. The first covers the tap and the flick to the
        // left together, so neither may have started a sound.
        var source = SoundManager.GetMainAudioSource(AudioSourceType.SYSTEM_SE, AudioSourceMultiType.PRIMARY)!;
        var (left, right) = (new Vector2(300, 590), new Vector2(900, 590));
        Input.Tap(left);
        // There is no next chapter yet.
        Input.Flick(right, left);
        Assert.False(source.IsPlaying);
        Input.Flick(left, right);
        // The flick to the right goes back to chapter 1, which is the only touch here that changes
        // something and therefore the only one with a sound.
        Assert.Equal((1, true), (GUIView.CreatedViews.OfType<SelectStageUIView>().Single().Area.AreaId, source.IsPlaying));
    }

    [Fact]
    public void Locked_stage_shows_its_requirements()
    {
        CompleteStages(1);
        OpenMap();
        // For stage 3, only a victory in stage 2 is missing. For stage 4, there are two missing victories.
        FindButton("Story3").Click();
        Assert.Equal(("？？？", "前のステージをクリアしてください", false), (GetText("StoryName"), GetText("ReleaseConditionLabel"), FindButton("Start_Button").IsEnabled));
        FindButton("Story4").Click();
        Assert.Equal("手前のステージを順にクリアしてください", GetText("ReleaseConditionLabel"));
        // The text also names a missing building, which the player can build before he has won the other stages.
        FindButton("Story5").Click();
        // The missing victories come first and the building follows on new lines. Stage 4 above
        // shows just the first line.
        Assert.Equal("手前のステージを順にクリアしてください\nレベル2の弓兵矢倉を1つ街に建築してください\n(あと1つ必要です)", GetText("ReleaseConditionLabel"));

        // Now only the building is missing for stage 5, so the line about earlier stages must
        // disappear when the map is opened again.
        CompleteStages(4);
        OpenMap();
        FindButton("Story5").Click();
        Assert.Equal("レベル2の弓兵矢倉を1つ街に建築してください\n(あと1つ必要です)", GetText("ReleaseConditionLabel"));
    }

    [Fact]
    public void Start_button_begins_the_battle_of_the_selected_stage()
    {
        CompleteStages(1);
        OpenMap();
        FindButton("Story1").Click();
        FindButton("Start_Button").Click();
        WaitForBattleField();
        // 101 is the id of the first stage, which is both the target and the stage to return to.
        // The 3 stars are those that CompleteStages stored before the battle.
        Assert.Equal((101, 101, 3), (session.TargetUser, session.ReturnSingleStageId, session.SingleStageInfo!.StageResults.stars));
        // The battle must run on a field of its own and not on the player's base.
        Assert.NotSame(Player.Instance!.Field, session.Field);
    }

    [Theory]
    [InlineData(101, 1280, false)]
    [InlineData(102, 1280, false)]
    [InlineData(405, 1280, false)]
    [InlineData(501, 1280, false)]
    [InlineData(102, 960, true)]
    public void Battle_shows_the_whole_base_regardless_of_the_previous_camera_position(int stageId, int width, bool usesSideArea)
    {
        World.Module<Drawing>().Device = new NullDevice(width, 720);
        // Moves the camera away from its usual place, so that the test fails if the battle view
        // depends on where the camera was before.
        GameEnvironment.GetFieldCamera()!.Transform.Position += new Vector3(-22, 0, 27);
        // The player leaves the base while the camera is still moving to the last selected building.
        GameEnvironment.GetCameraSwipe()!.SwipeTo(VectorFixedPoint2.ONE, null, 0.95f);
        PrepareStage(stageId);
        Step(4);
        var (camera, field) = (GameEnvironment.GetFieldCamera()!, session.FieldComponent!);
        var townArea = GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.RootObject!.GetComponentInChildren<TownAreaComponent>()!;
        // Obstacles are left out, so they may lie outside the free areas of the screen.
        var buildings = session.Field!.MapElements.Where(static element => element is not Obstacle)
            .Select(element => field.GetWorldPositionFromFixedPointPosition(element.Position));
        var bubbles = field.SceneObject.GetComponentsInChildren<VKUIHoverButtonComponent>().Select(static bubble => bubble.Transform.Position);
        // The list is needed because the positions are checked twice below, and Exists is a method
        // of lists.
        var town = buildings.Concat(bubbles).Select(position => camera.WorldToScreen(position)).Select(static pixel => new Vector2(pixel.X, pixel.Y)).ToList();
        Assert.All(town, position => Assert.True(DeploymentTouch.IsOver(townArea.area, position) || DeploymentTouch.IsOver(townArea.side, position), $"{position}"));
        // Every position is already known to be in one of the two areas. In the narrow window at
        // least one must be outside the main area and so in the side area; in the wide one, none
        // may be.
        Assert.Equal(usesSideArea, town.Exists(position => !DeploymentTouch.IsOver(townArea.area, position)));
    }

    [Theory]
    [InlineData(10, 10)]
    [InlineData(70, 10)]
    [InlineData(10, 70)]
    [InlineData(70, 70)]
    public void Replay_shows_the_headquarters_in_the_free_area_of_the_screen(int x, int y)
    {
        var town = session.LoadStagePlayer(101);
        var inputs = new EventRecorder();
        inputs.SetFinalGameTime(BattleStatus.MATCH_DURATION);
        // The headquarters is the only recorded input. The four rows put it near the four corners
        // of the map, so a fixed view of the centre wouldn't be enough.
        inputs.Add(new HQCreationEvent(town.Field.Map.GetPosFromXY(x, y), -1));
        var replay = new Replay(inputs, 0, 5, TimeService.UtcNow);
        replay.SetPlayers(session.ClonePlayer(Player.Instance!), town);
        session.PlayReplay(replay, null);
        // The headquarters doesn't exist until the replay has executed the recorded event. Only
        // then does the time for the camera movement begin.
        WaitUntil(() => session.Field!.HQ != null);
        Step(4);
        var headquartersPixel = GameEnvironment.GetFieldCamera()!.WorldToScreen(session.FieldComponent!.GetWorldPositionFromFixedPointPosition(session.Field!.HQ!.Position));
        var townArea = GUIViewNGUI.GetFirstView<ReplayMainUIView>()!.RootObject!.GetComponentInChildren<TownAreaComponent>()!;
        // Unlike in the battle test, the side area doesn't count here.
        Assert.True(DeploymentTouch.IsOver(townArea.area, new Vector2(headquartersPixel.X, headquartersPixel.Y)), $"{headquartersPixel}");
    }

    [Fact]
    public void Chapter_list_opens_at_the_latest_chapter_and_arrows_change_the_page()
    {
        CompleteStages(10);
        new SelectAreaUIAction().Perform();
        Step(1);
        Assert.Equal((3, true, false), ReadPage());
        FindButton("LeftArrowButton").Click();
        Step(1);
        Assert.Equal((2, true, true), ReadPage());
        FindButton("LeftArrowButton").Click();
        Step(1);
        Assert.Equal((1, false, true), ReadPage());

        static (int Chapter, bool HasLeftArrow, bool HasRightArrow) ReadPage()
        {
            var root = GUIView.CreatedViews.OfType<SelectAreaUIView>().Single().RootObject!;
            var pages = root.GetComponentsInChildren<VKUIDragPanelContentComponent>();
            // The current page is the one whose centre is closest to X = 0.
            var middle = pages.MinBy(static page => MathF.Abs(page.Transform.Position.X))!;
            // Sorting by position must give the same sequence as sorting by index, so that pages
            // 1, 2 and 3 lie from left to right. This is checked again after each page change.
            Assert.Equal(pages.Select(static page => page.Index).Order(), pages.OrderBy(static page => page.Transform.Position.X).Select(static page => page.Index));
            return (middle.Index, IsShown("LeftArrowButton"), IsShown("RightArrowButton"));

            // A hidden arrow is inactive, and a search without inactive objects wouldn't find it.
            bool IsShown(string name) => root.FindInChildren(name, includeInactive: true)!.ActiveSelf;
        }
    }

    [Fact]
    public void Starting_a_stage_without_enough_wheat_shows_the_required_amount()
    {
        OpenMap();
        var wheat = Player.Instance!.Resources.GetResourceByType(ResourceType.Wheat)!;
        // Removes the wheat after the map has opened, so the shortage has to be noticed at the
        // click.
        wheat.Subtract(wheat.Amount, ResourceChangeReason.UNKNOWN);
        FindButton("Start_Button").Click();
        var dialog = GUIViewNGUI.GetFirstView<NeedMoreResourceUIView>()!.RootObject!;
        Assert.Equal(("出陣の兵糧", UIUtils.ToAmount(Player.Instance.GetBattleCost())), (Read("RequiredTextLabel"), Read("RequiredValueLabel")));
        // The session is still in build mode, so the click has not started a battle.
        Assert.True(session.IsBuildMode);

        string? Read(string name) => dialog.FindInChildren(name)!.GetComponent<Label>()!.Text;
    }

    [Fact]
    public void Empty_team_cannot_be_selected_for_battles()
    {
        new EditTeamUIAction(false, 1).Perform();
        FindButton("SelectBattleTeamButton").Click();
        Assert.Contains(GUIView.CreatedViews, static view => view is TeamHasErrorUIView);
        // The error leaves the previous selection, team 0, in place.
        Assert.Equal(0, Player.Instance!.SelectedTeamIndex);
    }

    [Fact]
    public void Team_slot_reacts_to_a_press_and_then_returns_to_the_colour_of_its_card()
    {
        new EditTeamUIAction(false, 0).Perform();
        Step(0.5f);
        var (slot, frame) = (Scene.Find("TeamIndividualCard")!.Transform, Scene.Find("CardFrame")!.GetComponent<Widget>()!);
        var position = GameEnvironment.GetNGUICamera()!.WorldToScreen(slot.Position);
        // Two rarities are tried in the same slot, so that a fixed colour, or the one remembered
        // from the first card, would not pass for both.
        foreach (var rarity in new[] { CardRarity.UC, CardRarity.R })
        {
            Player.Instance!.Teams[0].CardList[0] = Card.CreateByLevel(0, 0, Master<CardType>.GetList().First(type => type.Rarity == rarity), 0, 0);
            GUIView.CreatedViews.OfType<EditTeamUIView>().Single().Subview!.UpdateCardInfo();
            // Read after the update and before the press, as the colour to which the frame must
            // return.
            var color = frame.Color;
            Input.Press(new(position.X, position.Y));
            Input.Wait(0.15f);
            Assert.True(frame.Color.R > color.R && slot.LocalScale.Y < 1);
            // Ends the press elsewhere, because a click on the slot would open the card box.
            Input.Move(Vector2.Zero, 0.1f);
            Input.Release();
            Input.Wait(0.5f);
            Assert.Equal((color, 1), (frame.Color, slot.LocalScale.Y));
        }
    }

    [Fact]
    public void Card_box_disables_cards_that_cannot_join_the_team()
    {
        var team = Player.Instance!.SelectedTeam;
        // A copy is needed, because the callback at the end removes a card from the team's own
        // list.
        var before = team.CardList.ToArray();
        new EditTeamUIAction(false, -1).Perform();
        var editor = GUIView.CreatedViews.OfType<EditTeamUIView>().Single();

        // A free slot refuses all card types that the team already has.
        editor.ChangeCard(before.Length);
        var box = GUIView.CreatedViews.OfType<CardBoxUIView>().Single();
        Assert.Equal(CardBoxDisableLevel.Disabled, box.InventoryState.DisableCheckFunc!(before[0]));
        Assert.False(box.InventoryState.IsAllowEmpty);

        // A card can be replaced by one of the same type.
        box.Back();
        Step(0.1f);
        editor.ChangeCard(0);
        // Single requires exactly one card box, so the first one must have disappeared from the
        // list by now.
        box = GUIView.CreatedViews.OfType<CardBoxUIView>().Single();
        Assert.Equal(CardBoxDisableLevel.Enabled, box.InventoryState.DisableCheckFunc!(before[0]));
        // Choosing null empties the slot. The remaining cards keep their order and move up: with
        // A, B and C, removing slot 0 leaves B and C.
        Assert.True(box.InventoryState.SelectCallback!(null));
        Assert.Equal(before[1..], team.CardList);
    }

    [Fact]
    public void List_fades_in_with_its_window()
    {
        new EditTeamUIAction(false, -1).Perform();
        GUIView.CreatedViews.OfType<EditTeamUIView>().Single().ChangeCard(0);
        Step(0.05f);
        var cards = GUIView.CreatedViews.OfType<CardBoxUIView>().Single().CameraScrollSubview!.ContentObject!.GetComponent<Panel>()!;
        // After 0.05 seconds the fade must still be under way. The limit of 0.9 rules out a list
        // that is fully visible at once.
        Assert.InRange(cards.Alpha, 0, 0.9f);
        Step(0.5f);
        Assert.Equal(1, cards.Alpha);
    }

    /// <summary>Completes the first stages with all stars.</summary>
    private static void CompleteStages(int stages)
    {
        // Counts across chapters, in the order of the areas and their stages. 0 changes nothing,
        // and a number above the total completes all stages. Results from an earlier call stay, so
        // a smaller number doesn't take back progress.
        foreach (var stage in SinglePlayerData.Instance.Areas.SelectMany(static area => area.Stages).Take(stages))
            Player.Instance!.StageResults.Overwrite(stage.id, new(CampaignData.STARS_PER_STAGE, null));
    }

    private void OpenMap()
    {
        // Without a stage id, the map itself chooses the stage at which it opens.
        new SelectStageUIAction().Perform();
        Step(0.1f);
    }

    private static VKUIButtonComponent FindButton(string name) => Scene.Find(name)!.GetComponent<VKUIButtonComponent>()!;
}
