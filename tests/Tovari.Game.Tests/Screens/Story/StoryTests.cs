/*
 * Plays the story scenes of stage 101 in a session and checks how they end, what is kept as read
 * and how story lists report it. Scene tests call Play, which hands endStates.Add over as the end
 * callback, fetch the running ScenarioPlayer with WaitForScene and drive it by Next or Skip, while
 * Step and WaitUntil let the game move on. Because endStates gathers each reported end, comparing
 * it with a list of one element also shows that the callback ran just once. The remaining tests
 * ask StoryUIUtils, the side story list, the name dialog and the opening without playing a scene.
 */
using Velmora;

namespace Tovari;

[Collection("Shared state")]
public sealed class StoryTests : SessionTest
{
    private static readonly CampaignData.Stage FirstStage = AllStoryData.GetStageById(101);

    /// <summary>
    /// xUnit makes a new instance for each test, so the list starts empty every time.
    /// </summary>
    private readonly List<StoryEndState> endStates = [];

    [Fact]
    public void Scene_without_a_script_ends_immediately()
    {
        // The flag is the one that IsRead takes below. With true, stage 101 has no script: the end
        // is reported within the call, before any time passes, and nothing is marked as read.
        Play(new StoryUtageSettings(FirstStage, true));
        Assert.Equal([StoryEndState.NoStory], endStates);
        Assert.False(session.StoryDatabase!.IsRead(StoryCategory.STORY, 101, true));
    }

    [Fact]
    public void Opened_scene_is_marked_and_saved_as_read()
    {
        Play(new StoryUtageSettings(FirstStage, false));
        // The mark is already set when Play returns, before the scene has even loaded.
        Assert.True(session.StoryDatabase!.IsRead(StoryCategory.STORY, 101, false));
        var player = WaitForScene();
        // Step runs after each Next, so the scene gets 0.05 seconds to react between two taps.
        for (; !player.IsEnded; Step(0.05f))
            player.Next();
        // The end state may arrive later than IsEnded, so it is awaited separately.
        WaitUntil(() => endStates.Count > 0);
        Assert.Equal([StoryEndState.Read], endStates);
        WaitUntil(static () => GUIViewNGUI.GetFirstView<StoryUtageUIView>() == null && !Loader.IsLoading);
        Assert.True(session.FieldComponent!.SceneObject.ActiveSelf);
        // The id is looked up in a record that was written and read back, not in the database in
        // memory.
        Assert.Contains(StoryDatabase.CreateUniqueId(StoryCategory.STORY, 101, false), SaveAndLoad().Stories.ReadStoryIds);
    }

    [Fact]
    public void Text_card_shows_its_waiting_sign_until_the_player_continues()
    {
        Play(new StoryUtageSettings(FirstStage, false));
        var player = WaitForScene();
        var waitingSign = player.Stage!.PictureSign!;
        // The sign must have been active first, or the last assertion would also hold for a card
        // that never showed it.
        WaitUntil(() => waitingSign.ActiveSelf);
        player.Next();
        Assert.False(waitingSign.ActiveSelf);
    }

    [Fact]
    public void Figures_in_a_scene_move_inwards_when_the_window_becomes_narrower()
    {
        Play(new StoryUtageSettings(FirstStage, false));
        var player = WaitForScene();
        var figures = GUIViewNGUI.GetFirstView<StoryUtageUIView>()!.RootObject!.GetComponentsInChildren<ScenarioFigure>();
        // Figures have no CharacterName until the script brings somebody on, so the scene is
        // tapped forward until one has.
        for (; !figures.Any(static figure => figure.CharacterName != null); Step(0.5f))
            player.Next();
        var figure = figures.First(static figure => figure.CharacterName != null);
        var screen = figure.SceneObject.GetComponentInParent<InterfaceRoot>()!;
        (screen.FitWidth, screen.FitHeight, screen.ManualWidth) = (true, false, 900);
        // The expected distance from the centre is 900 / 2 - 235 = 215. The absolute value lets
        // the same check serve a figure on the left, at -215, and one on the right.
        WaitUntil(() => MathF.Abs(MathF.Abs(figure.Transform.LocalPosition.X) - (900 / 2 - 235)) < 1);
        // The figure stays at its new position.
        Step(1);
        Assert.Equal(900 / 2 - 235, MathF.Abs(figure.Transform.LocalPosition.X), 1f);
    }

    [Fact]
    public void A_skipped_scene_ends_once()
    {
        Play(new StoryUtageSettings(FirstStage, false));
        var player = WaitForScene();
        player.Skip();
        // The second call comes while the first is still taking effect and must not add another
        // end state.
        player.Skip();
        WaitUntil(static () => GUIViewNGUI.GetFirstView<StoryUtageUIView>() == null);
        Assert.Equal([StoryEndState.Skipped], endStates);
    }

    [Fact]
    public void Game_continues_after_an_error_in_a_scene()
    {
        Play(new StoryUtageSettings(FirstStage, false));
        var player = WaitForScene();
        // Without its left place the stage breaks the scene while it runs. Only reaching an end
        // matters here; which state is reported is left open.
        player.Stage!.Left = null;
        for (; !player.IsEnded; Step(0.05f))
            player.Next();
        WaitUntil(() => endStates.Count > 0);
    }

    [Fact]
    public void Scene_ends_if_its_window_was_closed_before_it_began()
    {
        Play(new StoryUtageSettings(FirstStage, false));
        var player = WaitForScene();
        // The player outlives its view through the local variable, so Jump runs on a scene whose
        // window is gone and has to end it within the call.
        GUIView.CloseByType(typeof(StoryUtageUIView), destroyImmediate: true);
        player.Jump("story_101_a");
        Assert.True(player.IsEnded);
    }

    [Fact]
    public void Field_is_shown_again_after_one_scene_has_replaced_another()
    {
        Play(new StoryUtageSettings(FirstStage, false));
        var first = WaitForScene();
        Play(new StoryUtageSettings(FirstStage, false));
        // WaitForScene takes whichever view it finds first, so the replaced player must be gone
        // before the new one is fetched.
        WaitUntil(() => !first.Exists());
        WaitForScene().Skip();
        WaitUntil(static () => GUIViewNGUI.GetFirstView<StoryUtageUIView>() == null && !Loader.IsLoading);
        // One state for two scenes: the replaced scene reports no end of its own.
        Assert.Equal([StoryEndState.Skipped], endStates);
        Assert.True(session.FieldComponent!.SceneObject.ActiveSelf);
    }

    [Fact]
    public void Scenes_are_listed_in_story_order()
    {
        var infos = StoryUIUtils.GetStoryInfosByArea(
            Player.Instance!, CampaignData.StageCategory.SingleStage, SinglePlayerData.Instance.GetAreaById(FirstStage.areaId));
        Assert.Equal(
            ["story_101_a", "story_102_a", "story_102_b", "story_105_a", "story_105_b"], infos.Select(static info => info.Settings.GetScenarioLabel()));
        // The last two entries are the scenes of stage 105. The first bears the plain title, the
        // second the same title with the epilogue suffix.
        Assert.Equal(("国境の砦", "国境の砦 エピローグ"), (infos[^2].Title, infos[^1].Title));
    }

    [Fact]
    public void Stage_is_marked_until_its_scenes_are_read()
    {
        Assert.True(StoryUIUtils.HasUnreadStoryByStage(Player.Instance!, FirstStage));
        // Stage 101 is listed with a single scene, so reading that one is enough to clear the
        // mark.
        session.StoryDatabase!.Read(StoryCategory.STORY, 101, false);
        Assert.False(StoryUIUtils.HasUnreadStoryByStage(Player.Instance!, FirstStage));
    }

    [Fact]
    public void Unread_scenes_are_reported_only_for_played_stages()
    {
        List<CampaignData.Area> areas = [SinglePlayerData.Instance.GetAreaById(FirstStage.areaId)];
        Assert.False(StoryUIUtils.HasUnreadMainStory(Player.Instance!, areas, checkAll: true));
        // Both calls are the same; only this result for the stage turns the answer from false to
        // true.
        Player.Instance!.StageResults.Overwrite(FirstStage.id, new(1, null));
        Assert.True(StoryUIUtils.HasUnreadMainStory(Player.Instance, areas, checkAll: true));
    }

    [Fact]
    public void Unread_side_stories_are_marked_even_if_their_battles_are_too_hard()
    {
        new StoryIndexUIAction().Perform();
        Click<StoryIndexUIView>("SideStoryButton");
        WaitUntil(static () => GUIViewNGUI.GetFirstView<SelectSideStoryAreaUIView>() is { Subview.InventoryBoxElements.Count: > 0 });
        var view = GUIViewNGUI.GetFirstView<SelectSideStoryAreaUIView>()!;
        List<Card> ownedCharacters = [.. view.Subview!.InventoryBoxElements.OfType<Card>().Where(card => view.GetDisplayLevel(card) == CardBoxDisableLevel.Enabled)];
        Assert.NotEmpty(ownedCharacters);
        // With no winnable stage, the ribbons below cannot stem from the advice about battles.
        Assert.Empty(SideStageAdvice.GetWinnableStageIds(Player.Instance!));
        Assert.Equal(ownedCharacters, GetMarkedCards());

        // Each id in this list accounts for one ribbon, so taking one away leaves one marked card
        // fewer.
        Player.Instance!.NotPlaySideStageIdList.RemoveAt(0);
        Assert.Equal(ownedCharacters.Count - 1, GetMarkedCards().Count());

        // Each call builds a new query over the current cards, so the second count sees the
        // shortened list.
        IEnumerable<Card> GetMarkedCards() => view.Subview.InventoryBoxElements.OfType<Card>().Where(((CardBoxSubview.ICustomNewRibbon)view).IsActiveNewRibbon);
    }

    [Fact]
    public void Refused_name_stays_in_the_input_field()
    {
        const string LONG = "おなかのすいたトムレル";
        session.StartCoroutine(NewcomerName.AskForName(Player.Instance!));
        Step(0.2f);
        var first = FindTextInput()!;
        first.Text = LONG;
        Click<GUISinglePopupView>("OkButton");
        // A refusal opens another dialog with a new input field. Comparing with the first field
        // makes sure that the text is read from the new one.
        WaitUntil(() => FindTextInput() is { } field && field != first);
        Assert.Equal(LONG, FindTextInput()!.Text);

        static TextInput? FindTextInput() => GUIView.CreatedViews.OfType<GUISinglePopupView>().LastOrDefault()?.FirstordefaultComponent<TextInput>();
    }

    [Fact]
    public void The_opening_ends_when_it_is_skipped()
    {
        var closed = 0;
        new StorySummaryUIAction(() => closed++).Perform();
        Step(1);
        var opening = GUIViewNGUI.GetFirstView<StorySummaryUIView>()!.FirstordefaultComponent<StorySummaryComponent>()!;
        // A tap does nothing before the whole opening has been shown.
        opening.OnPointerUp();
        // Two seconds pass so that a close set off by the tap would have been counted by now.
        Step(2);
        Assert.Equal(0, closed);
        opening.Skip();
        Step(2);
        Assert.Equal(1, closed);
    }

    /// <summary>The opening first fades out the sounds of the title screen. A voice that began during the fade-out would be stopped, too.</summary>
    [Fact]
    public void Voice_of_the_opening_plays_from_the_first_sentence()
    {
        SoundManager.Create();
        SoundManager.Load();
        // The title scene has to be set first, so that the opening finds something to fade out.
        SoundManager.SceneManagerComp.ChangeScene(SoundScene.TITLE, false, false);
        new StorySummaryUIAction().Perform();
        Step(1.2f);
        Assert.True(SoundManager.GetMainAudioSource(AudioSourceType.BASE_VOICE, AudioSourceMultiType.PRIMARY)!.IsPlaying);
    }

    private void Play(IUtageSettings settings) => StoryManager.TryPerformStoryUtageUIAction(settings, endStates.Add);

    private ScenarioPlayer WaitForScene()
    {
        WaitUntil(static () => GUIViewNGUI.GetFirstView<StoryUtageUIView>() != null && !Loader.IsLoading);
        return GUIViewNGUI.GetFirstView<StoryUtageUIView>()!.ScenarioPlayer;
    }

    private Player SaveAndLoad()
    {
        session.ForceSaveAll();
        return session.LoadUser();
    }
}
