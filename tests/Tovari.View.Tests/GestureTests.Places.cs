using System.Numerics;

namespace Tovari;

/// <summary>Opens the places where gestures are tested, and reads the effects of the gestures.</summary>
public sealed partial class GestureTests
{
    private static readonly Vector2 Middle = new(640, 360);
    private static readonly Vector2 LeftOffset = new(-150, 0);
    private static readonly Vector2 UpOffset = new(0, 150);

    private Field Town => session.Field!;

    private BattlePlayer Battle => Town.BattlePlayer!;

    private Place OpenPlace(string place)
    {
        WaitUntil(() => !Loader.IsLoading);
        // Waits until the camera has zoomed in.
        Step(3);
        return place switch
        {
            "building" => ShowBuilding(),
            "selected building" => SelectBuilding(onFreeGround: false),
            "free ground" => SelectBuilding(onFreeGround: true),
            "headquarters" => ShowHeadquarters(),
            "card" => SelectCard(inBar: true),
            "position for a card" => SelectCard(inBar: false),
            "position for a spell" => SelectSpell(),
            "row" => OpenList(),
            "page" => OpenPages(),
            _ => ShowButton(),
        };
    }

    private Place ShowBuilding()
    {
        var castle = session.FieldComponent!.GetMapElementComponent(Town.Castle!)!;
        return CreateFieldPlace(() => GetScreenPosition(castle), LeftOffset, session.FieldComponent.Deselect, () => castle.IsSelected() ? "selects" : "");
    }

    /// <param name="onFreeGround">Whether the gestures start on free ground beside the building instead of on it.</param>
    private Place SelectBuilding(bool onFreeGround)
    {
        var storage = session.FieldComponent!.GetMapElementComponent(Town.GetBuildingByBuildingType(VKBuildingType.GoldStorage)!)!;
        var originalPosition = storage.MapElement!.MapPosition;
        // Slightly above the building's position, because a cannon in front hides the lower part of the building.
        return CreateFieldPlace(() => onFreeGround ? new Vector2(450, 180) : GetScreenPosition(storage) + new Vector2(0, 8), UpOffset, Reset,
            () => storage.TemporaryOrRealPos != originalPosition ? "moves" : storage.IsSelected() ? "" : "deselects");

        void Reset()
        {
            session.FieldComponent.Deselect();
            storage.MapElement.Move(Town.Map.GetFixedPointPositionFromMapPosition(originalPosition));
            storage.UpdatePosition(false);
            storage.BuildModeSelect();
        }
    }

    private Place ShowHeadquarters()
    {
        var cards = PlaceHeadquartersAndGetCards();
        var position = Town.HQ!.Position;
        // Only checks whether the headquarters have moved, not where: a finger drops them above itself, unlike the mouse.
        return CreateFieldPlace(() => GetScreenPosition(position), GetScreenPosition(position + new VectorFixedPoint2(-12, 12)) - GetScreenPosition(position), Clear,
            () => JoinEffects(Town.HQ.Position == position ? "" : "moves", DescribeRepeated(UnitDragDropCardComponent.DroppedPoses.Count, "places")));

        void Clear()
        {
            Find<HQDragDropCardComponent>().PlaceForTutorial(position);
            ReturnPlatoonsToBar(cards);
        }
    }

    /// <param name="inBar">Whether the gestures start on another card in the bar instead of at a free position on the field.</param>
    private Place SelectCard(bool inBar)
    {
        var (cards, position) = (PlaceHeadquartersAndGetCards(), FindFreePlace() + new VectorFixedPoint2(-8, 8));
        return CreateFieldPlace(() => inBar ? GetInterfaceScreenPosition(cards[1]) : GetScreenPosition(position), inBar ? GetScreenPosition(position) - GetInterfaceScreenPosition(cards[1]) : LeftOffset, () => ReturnPlatoonsToBar(cards),
            () => JoinEffects(DescribeRepeated(UnitDragDropCardComponent.DroppedPoses.Count, "places"), inBar && cards[1].Selected ? "selects" : ""));
    }

    /// <returns>The cards that can be placed now.</returns>
    private List<BattleCardComponent> PlaceHeadquartersAndGetCards()
    {
        PrepareStage(101);
        Step(3);
        // Stops the timer, which would otherwise start the assault automatically.
        GUIView.CreatedViews.OfType<BattleScreenUIView>().Single().RootObject!.GetComponent<VKUITimerComponent>()!.Clear();
        Find<HQDragDropCardComponent>().PlaceForTutorial(FindFreePlace());
        Step(0.5f);
        return GameEnvironment.GetUITarget()!.GetComponentsInChildren<BattleCardComponent>();
    }

    /// <summary>Returns all platoons to the bar and selects the first card.</summary>
    private static void ReturnPlatoonsToBar(List<BattleCardComponent> cards)
    {
        // A platoon that is dropped on its own card returns to the bar.
        foreach (var card in cards)
            card.SceneObject.GetComponent<UnitDragDropCardComponent>()!.TryPutUnit(new TouchWrapper(0, GetInterfaceScreenPosition(card), TouchPhase.Ended), isTap: true);
        cards[0].Select();
    }

    private Place SelectSpell()
    {
        var laboratory = (MagicLaboratory)Player.Instance!.Field.CreateMapElement(0, MapType.MagicLaboratory, 0, 0, findEmpty: true)!;
        laboratory.RegisterSpell(Master<SpellType>.Get(101));
        laboratory.OnCompleteProduce(SpellLogicType.Heal);
        PlaceHeadquartersAndGetCards();
        GUIView.CreatedViews.OfType<BattleScreenUIView>().Single().StartAssault();
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading && Battle.Scheduler.GameTime > 10);
        var (position, used) = (FindFreePlace(), 0);
        return CreateFieldPlace(() => GetScreenPosition(position), LeftOffset, Reset, () => DescribeRepeated(Battle.GetUsedSpells().Count - used, "casts"));

        void Reset()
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
        var list = (ScrollCamera)Scrollable.FindFor(Scene.Find("QuestItem_001")!)!;
        foreach (var row in list.BoundsRoot!.SceneObject.GetComponentsInChildren<VKUIElementComponentNGUI>())
        {
            row.ClearEvents();
            row.ClickEvent += _ => clicks++;
            row.HoldEvent += _ => holds++;
        }
        var position = ToPixel(list.Camera, Scene.Find("QuestItem_001")!.Transform.Position);
        return new Place(() => position, UpOffset, Clear, () => JoinEffects(DescribeRepeated(clicks, "clicks"), DescribeRepeated(holds, "shows details"), list.Position > 0.3f ? "scrolls" : ""));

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
        return new Place(static () => Middle, LeftOffset, Clear, () => pages.LastUpdatedIndex == 0 ? "" : "turns");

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
        // Otherwise, a click would open the attack menu.
        button.SceneObject.GetComponent<VKUIActionCallerComponent>()!.Enabled = false;
        button.ClickEvent += _ => clicks++;
        return CreateFieldPlace(() => GetInterfaceScreenPosition(button), UpOffset, () => clicks = 0, () => DescribeRepeated(clicks, "clicks"));
    }

    /// <summary>Creates a place whose effects also include scrolling and zooming the field.</summary>
    private Place CreateFieldPlace(Func<Vector2> start, Vector2 offset, Action clear, Func<string> readEffects)
    {
        var camera = Camera.Main!;
        var (cameraPosition, size) = (camera.Transform.Position, camera.Size);
        return new Place(start, offset, Clear, () => JoinEffects(readEffects(), MathF.Abs(camera.Size - size) > 1 ? "zooms" : Vector3.Distance(cameraPosition, camera.Transform.Position) > 1 ? "scrolls" : ""));

        void Clear()
        {
            // After a flick, the field keeps scrolling for a while.
            Step(1);
            clear();
            (camera.Transform.Position, camera.Size) = (cameraPosition, size);
            Step(0.5f);
        }
    }

    private static string JoinEffects(params string[] effects) => string.Join(" and ", effects.Where(static it => it.Length > 0));

    private static string DescribeRepeated(int times, string effect) => times switch
    {
        0 => "",
        1 => effect,
        2 => effect + " twice",
        _ => $"{effect} {times} times",
    };

    private static T Find<T>() where T : Component => GameEnvironment.GetUITarget()!.GetComponentInChildren<T>(includeInactive: true)!;

    /// <summary>Returns a free position near the centre of the screen, where there is no button.</summary>
    private VectorFixedPoint2 FindFreePlace()
    {
        var centre = TouchSystem.GetCurrentCenterPoint();
        var cell = Town.FindEmptySpace(3, 3, Town.Map.GetPosFromXY(centre.x.ToInt(), centre.y.ToInt()), (_, _, x, y) => Town.IsPlaceable(x, y));
        return Town.Map.GetFixedPointPositionFromMapPosition(cell) + VectorFixedPoint2.ONE;
    }

    private static Vector2 GetInterfaceScreenPosition(Component component) => ToPixel(GameEnvironment.GetNGUICamera()!, component.Transform.Position);

    private static Vector2 GetScreenPosition(Component component) => ToPixel(Camera.Main!, component.Transform.Position);

    private Vector2 GetScreenPosition(VectorFixedPoint2 position) => ToPixel(Camera.Main!, session.FieldComponent!.GetWorldPositionFromFixedPointPosition(position));

    private static Vector2 ToPixel(Camera camera, Vector3 position) => camera.WorldToScreen(position) is var pixel ? new Vector2(pixel.X, pixel.Y) : default;

    /// <param name="Start">Start of a gesture, in pixels.</param>
    /// <param name="Offset">Offset from the start to the end of a gesture, in pixels.</param>
    /// <param name="Clear">Undoes the effects of the last gesture, and prepares the next one.</param>
    /// <param name="ReadEffects">Returns the effects of the current gesture.</param>
    private sealed record Place(Func<Vector2> Start, Vector2 Offset, Action Clear, Func<string> ReadEffects);
}
