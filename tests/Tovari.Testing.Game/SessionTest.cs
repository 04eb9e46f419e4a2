namespace Tovari;

/// <summary>A test with the game's own content that begins with a new player at his home base.</summary>
public abstract class SessionTest : UITest
{
    protected readonly GameLogicComponent session;

    protected SessionTest()
    {
        // Deletes the files that the previous test has saved.
        FileUtils.DeleteFilesWithWildcard("*.dat*");
        FileUtils.DeleteFilesWithWildcard("*.hed*");
        GameEnvironment.GetVokSettings().IsSkipTutorial = true;
        // Removes the MonoBehaviourManager of UITest: the session creates its own one, and two would update everything twice per frame.
        Scene.Destroy(Scene.Find("Updates"));
        session = Resources2.InstantiateFromLocal("LocalData/FieldElements/Prefabs/GameLogic").GetComponent<GameLogicComponent>()!;
        Resources2.InstantiateFromLocal("LocalData/FieldElements/Prefabs/Swipe and Pinch");
        GameLogicComponent.IsSceneBuilt = true;
        WaitUntil(() => session.IsFinishedBuildMainUI);
    }

    /// <summary>Opens the base of a stage and stops before the assault.</summary>
    protected void PrepareStage(int stageId)
    {
        session.TargetUser = session.ReturnSingleStageId = stageId;
        session.SetupBattle(BattleMode.Single, false);
        WaitForBattleScreen();
    }

    protected void WaitForBattleScreen() => WaitAndSkipStory(static () => GUIViewNGUI.GetFirstView<BattleScreenUIView>() != null);

    protected void WaitForBattleField() => WaitAndSkipStory(() => session.IsPrebattleMode && session.IsCreatedField);

    /// <summary>Skips story scenes until the condition is met.</summary>
    protected void WaitAndSkipStory(Func<bool> condition) => WaitUntil(() =>
    {
        if (Loader.IsLoading)
            return false;
        GUIViewNGUI.GetFirstView<StoryUtageUIView>()?.ScenarioPlayer.Skip();
        return condition();
    });

    /// <summary>Places the headquarters near the edge of the field, in about the same row as the castle, and returns their position.</summary>
    protected int PlaceHeadquarters(BattlePlayer battle)
    {
        var field = battle.Field;
        var cells = HQ.GetBaseRooms();
        var edge = field.Map.GetPosFromXY(Field.BORDER_WIDTH, field.Map.GetXY(field.Castle!.MapPosition).t2);
        var position = field.FindEmptySpace(cells.GetLength(1), cells.GetLength(0), edge, field.CheckEmptySpaceHQ);
        // −1 is the frame number of inputs before the first frame of the battle.
        session.SendAddReplayStep(new HQCreationEvent(position, -1));
        return position;
    }

    /// <summary>Places the headquarters, starts the assault and sends all platoons.</summary>
    protected BattlePlayer DeployAllCards()
    {
        Assert.NotSame(Player.Instance!.Field, session.Field);
        var battle = session.Field!.BattlePlayer!;
        var (field, castle) = (battle.Field, battle.Field.Castle!);
        var hqPosition = PlaceHeadquarters(battle);
        GUIViewNGUI.GetFirstView<BattleScreenUIView>()!.StartAssault();
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading);
        foreach (var card in battle.Team.CardList)
        {
            var cell = field.FindEmptySpace(1, 1, hqPosition, (_, _, x, y) => field.Map.IsOnMap(x, y) && field.IsPlaceable(x, y));
            session.SendAddReplayStep(new SummonEvent(card.Id, field.Map.GetFixedPointPositionFromMapPosition(cell), castle.Position, false, battle.Scheduler.GameTime));
        }
        return battle;
    }

    /// <summary>Destroys all buildings of the base, and runs the battle until it is over.</summary>
    protected static void DestroyAllBuildings(BattlePlayer battle)
    {
        foreach (var element in battle.Field.MapElements.Where(static element => element.MapType != MapType.HQ).ToList())
            element.TryAcceptDamage(element.Hp, null);
        while (!battle.BattleStatus.IsBattleOver)
            battle.LogicUpdate();
    }
}
