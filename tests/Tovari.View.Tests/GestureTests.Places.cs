using System.Numerics;

namespace Tovari;

/// <summary>
/// Opens the places where gestures are tested. Their effects are read from the state of the game, not from the code that handles touches.
/// </summary>
public sealed partial class GestureTests
{
    private static readonly Vector2 Middle = new(640, 360);
    private static readonly Vector2 Aside = new(-150, 0);
    private static readonly Vector2 Upwards = new(0, 150);

    private Field Town => session.Field!;

    private BattlePlayer Battle => Town.BattlePlayer!;

    private Place Open(string place)
    {
        WaitUntil(() => !Loader.IsLoading);
        // Waits until the camera has reached its initial position.
        Step(3);
        return place switch
        {
            "building" => ShowBuilding(),
            "selected building" => ChooseBuilding(onMeadow: false),
            "free ground" => ChooseBuilding(onMeadow: true),
            "headquarters" => ShowCamp(),
            "card" => ChooseCard(inBar: true),
            "position for a card" => ChooseCard(inBar: false),
            "position for a spell" => ChooseSpell(),
            "row" => OpenList(),
            "page" => OpenPages(),
            _ => ShowButton(),
        };
    }

    private Place ShowBuilding()
    {
        var castle = session.FieldComponent!.GetMapElementComponent(Town.Castle!)!;
        return OnField(() => GetPixel(castle), Aside, session.FieldComponent.Deselect, () => castle.IsSelected() ? "selects" : "");
    }

    /// <param name="onMeadow">Whether the gestures start on free ground beside the building instead of on it.</param>
    private Place ChooseBuilding(bool onMeadow)
    {
        var storage = session.FieldComponent!.GetMapElementComponent(Town.GetBuildingByBuildingType(VKBuildingType.GoldStorage)!)!;
        var stood = storage.MapElement!.MapPosition;
        // Above the centre of the building, because a cannon in front of it hides its lower edge.
        return OnField(() => onMeadow ? new Vector2(450, 180) : GetPixel(storage) + new Vector2(0, 8), Upwards, Choose,
            () => storage.TemporaryOrRealPos != stood ? "moves" : storage.IsSelected() ? "" : "deselects");

        void Choose()
        {
            session.FieldComponent.Deselect();
            storage.MapElement.Move(Town.Map.GetFixedPointPositionFromMapPosition(stood));
            storage.UpdatePosition(false);
            storage.BuildModeSelect();
        }
    }

    private Place ShowCamp()
    {
        var cards = PlaceCamp();
        var place = Town.HQ!.Position;
        // While a finger drags the headquarters, they are shown above the finger, so that the player can see them.
        return OnField(() => GetPixel(place), GetPixel(place + new VectorFixedPoint2(-12, 12)) - GetPixel(place), Clear,
            () => Join(Town.HQ.Position == place ? "" : "moves", Count(UnitDragDropCardComponent.DroppedPoses.Count, "places")));

        void Clear()
        {
            Find<HQDragDropCardComponent>().PlaceAt(place);
            TakeBack(cards);
        }
    }

    /// <param name="inBar">Whether the gestures start on another card in the bar instead of at a free position on the field.</param>
    private Place ChooseCard(bool inBar)
    {
        var (cards, place) = (PlaceCamp(), FindFreePlace() + new VectorFixedPoint2(-8, 8));
        return OnField(() => inBar ? OnScreen(cards[1]) : GetPixel(place), inBar ? GetPixel(place) - OnScreen(cards[1]) : Aside, () => TakeBack(cards),
            () => Join(Count(UnitDragDropCardComponent.DroppedPoses.Count, "places"), inBar && cards[1].Selected ? "selects" : ""));
    }

    /// <returns>The cards that can be placed now.</returns>
    private List<BattleCardComponent> PlaceCamp()
    {
        PrepareStage(101);
        Step(3);
        // Stops the timer, which would otherwise start the assault automatically.
        GUIView.CreatedViews.OfType<BattleScreenUIView>().Single().RootObject!.GetComponent<VKUITimerComponent>()!.Clear();
        Find<HQDragDropCardComponent>().PlaceAt(FindFreePlace());
        Step(0.5f);
        return GameEnvironment.GetUITarget()!.GetComponentsInChildren<BattleCardComponent>();
    }

    /// <summary>Returns all platoons to the bar and selects the first card.</summary>
    private static void TakeBack(List<BattleCardComponent> cards)
    {
        // A platoon that is dropped on its own card returns to the bar.
        foreach (var card in cards)
            card.SceneObject.GetComponent<UnitDragDropCardComponent>()!.TryPutUnit(new TouchWrapper(0, OnScreen(card), TouchPhase.Ended), isTap: true);
        cards[0].Select();
    }

    private Place ChooseSpell()
    {
        var laboratory = (MagicLaboratory)Player.Instance!.Field.CreateMapElement(0, MapType.MagicLaboratory, 0, 0, true, false, false)!;
        laboratory.RegisterSpell(Master<SpellType>.Get(101));
        laboratory.OnCompleteProduce(SpellLogicType.Heal);
        PlaceCamp();
        GUIView.CreatedViews.OfType<BattleScreenUIView>().Single().StartAssault();
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading && Battle.Scheduler.GameTime > 10);
        var (place, used) = (FindFreePlace(), 0);
        return OnField(() => GetPixel(place), Aside, Choose, () => Count(Battle.GetUsedSpells().Count - used, "casts"));

        void Choose()
        {
            // Resets the time, because the battle would otherwise end before all gestures are tested.
            Battle.Scheduler.SetGameTime(100);
            used = Battle.GetUsedSpells().Count;
            while (Player.Instance!.Spells[0].Num < 3)
                Player.Instance.Spells[0].AddNum();
            Find<BattleSpellComponent>().Select();
        }
    }

    private Place OpenList()
    {
        new QuestUIAction().Perform();
        Step(1);
        Click<QuestUIView>("NormalQuestButton");
        Step(1);
        var (clicks, holds) = (0, 0);
        var list = (ScrollCamera)Scrollable.Of(Scene.Find("QuestItem_001")!)!;
        foreach (var row in list.BoundsRoot!.SceneObject.GetComponentsInChildren<VKUIElementComponentNGUI>())
        {
            row.ClearEvents();
            row.ClickEvent += _ => clicks++;
            row.HoldEvent += _ => holds++;
        }
        var place = ToPixel(list.Camera, Scene.Find("QuestItem_001")!.Transform.Position);
        return new Place(() => place, Upwards, Clear, () => Join(Count(clicks, "clicks"), Count(holds, "shows details"), list.Position > 0.3f ? "scrolls" : ""));

        void Clear()
        {
            Step(0.5f);
            list.ResetPosition();
            Step(0.1f);
            (clicks, holds) = (0, 0);
        }
    }

    private Place OpenPages()
    {
        new BattleSummaryUIAction().Perform();
        Step(1);
        var pages = GUIView.CreatedViews.OfType<BattleSummaryUIView>().Single().Subview!;
        return new Place(static () => Middle, Aside, Clear, () => pages.LastUpdatedIndex == 0 ? "" : "turns");

        void Clear()
        {
            pages.ForceCenter(0, 0);
            Step(1);
        }
    }

    private Place ShowButton()
    {
        var (button, clicks) = (Scene.Find("AttackButton")!.GetComponentInChildren<VKUIElementComponentNGUI>()!, 0);
        button.ClearEvents();
        button.SceneObject.GetComponent<VKUIActionCallerComponent>()!.Enabled = false;
        button.ClickEvent += _ => clicks++;
        return OnField(() => OnScreen(button), Upwards, () => clicks = 0, () => Count(clicks, "clicks"));
    }

    /// <summary>Creates a place where gestures can also scroll or zoom the field.</summary>
    private Place OnField(Func<Vector2> spot, Vector2 way, Action clear, Func<string> read)
    {
        var camera = Camera.Main!;
        var (place, size) = (camera.Transform.Position, camera.Size);
        return new Place(spot, way, Clear, () => Join(read(), MathF.Abs(camera.Size - size) > 1 ? "zooms" : Vector3.Distance(place, camera.Transform.Position) > 1 ? "scrolls" : ""));

        void Clear()
        {
            // After a flick, the field keeps scrolling for a while.
            Step(1);
            clear();
            (camera.Transform.Position, camera.Size) = (place, size);
            Step(0.5f);
        }
    }

    private static string Join(params string[] meanings) => string.Join(" and ", meanings.Where(static it => it.Length > 0));

    private static string Count(int times, string meaning) => times switch
    {
        0 => "",
        1 => meaning,
        2 => meaning + " twice",
        _ => $"{meaning} {times} times",
    };

    private static T Find<T>() where T : Component => GameEnvironment.GetUITarget()!.GetComponentInChildren<T>(includeInactive: true)!;

    /// <summary>Returns a free position near the centre of the screen, where there is no button.</summary>
    private VectorFixedPoint2 FindFreePlace()
    {
        var centre = TouchSystem.GetCurrentCenterPoint();
        var cell = Town.FindEmptySpace(3, 3, Town.Map.GetPosFromXY(centre.x.ToInt(), centre.y.ToInt()), (_, _, x, y) => Town.IsPlaceable(x, y));
        return Town.Map.GetFixedPointPositionFromMapPosition(cell) + VectorFixedPoint2.ONE;
    }

    private static Vector2 OnScreen(Component it) => ToPixel(GameEnvironment.GetNGUICamera()!, it.Transform.Position);

    private static Vector2 GetPixel(Component it) => ToPixel(Camera.Main!, it.Transform.Position);

    private Vector2 GetPixel(VectorFixedPoint2 place) => ToPixel(Camera.Main!, session.FieldComponent!.GetWorldPositionFromFixedPointPosition(place));

    private static Vector2 ToPixel(Camera camera, Vector3 position) => camera.WorldToScreen(position) is var pixel ? new Vector2(pixel.X, pixel.Y) : default;

    /// <param name="Spot">Start of a gesture, in pixels.</param>
    /// <param name="Way">Offset from the start to the end of a gesture, in pixels.</param>
    /// <param name="Clear">Undoes the effects of the last gesture.</param>
    /// <param name="Read">Returns the effects of the current gesture.</param>
    private sealed record Place(Func<Vector2> Spot, Vector2 Way, Action Clear, Func<string> Read);
}
