using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Decides which units stroll through a base outside of battles, where they appear, and when. Doesn't change the player's saved data.
/// </summary>
internal sealed class StrollingUnits(GameLogicComponent session)
{
    /// <summary>Step size with which the search of <see cref="FindStride"/> begins, in cells.</summary>
    private const int PreferredStride = 42;

    /// <summary>Frames until a unit tries again to leave a building that the player is moving.</summary>
    private const int RetryDelay = 50;

    /// <summary>
    /// Units that will come out of a building, by the frame in which they appear. Residents live in the building; the others are visitors.
    /// </summary>
    private readonly PriorityQueue<int, (MapElement Element, Card Card, bool IsResident)> queue = new(64);
    private Scheduler? scheduler;

    /// <summary>Whether the player has enabled these units and the server allows them.</summary>
    public static bool AreEnabled
        => Player.Instance is { Settings.BuildModeUnit: true } && GameLogicComponent.Instance is { AreStrollingUnitsAllowed: true };

    private Field Field => session.Field!;

    private UnitBuilder? Builder => session.FieldObject?.GetComponent<UnitBuilder>();

    /// <summary>Returns how many of the given units stroll: a third, rounded up. From 10 units on, it is less than a third.</summary>
    public static int ReduceCount(int baseCount)
    {
        var third = (baseCount + 2) / 3;
        return baseCount < 10 ? third : 3 + (third - 3) / 2;
    }

    /// <summary>Starts to load, in the background, the pictures of the units from the selected team and the barracks.</summary>
    public static void PreloadPictures(Player player)
    {
        var cards = player.SelectedTeam.CardList.Concat(player.Field.MapElements.OfType<IBarrack>().Select(static barrack => barrack.Card));
        foreach (var type in cards.OfType<Card>().Select(static card => card.Type).Distinct())
            World.Current.Module<AssetStore>().PreloadPictures(UIUtils.ToBrachSpritesBasePath(type));
    }

    public void SubscribeToField()
    {
        if (!AreEnabled)
            return;
        Field.BuildModeEnqueueUnitObservers -= Enqueue;
        Field.BuildModeEnqueueUnitObservers += Enqueue;
        Field.BuildingCardChangeObservers -= OnCardChanged;
        Field.BuildingCardChangeObservers += OnCardChanged;
        Field.BuildingModeUnitChangedHomeObservers -= OnHomeChanged;
        Field.BuildingModeUnitChangedHomeObservers += OnHomeChanged;
    }

    /// <summary>Removes all strolling units and starts again on the current field.</summary>
    public void Restart()
    {
        if (!AreEnabled)
            return;
        queue.Clear();
        scheduler = new Scheduler();
        Field.PrepareBuildMode(scheduler);
        RaiserManager.Instance = new RaiserManager(scheduler);
        if (Field.User is { Teams.Count: > 0 } owner)
            Summon(owner.SelectedTeam.CardList);
        Field.MapElements.ForEach(element => EnqueueFrom(element, null));
    }

    public void Stop() => scheduler = null;

    /// <summary>Lets some units of the cards stroll, with a preference for areas with buildings that they like.</summary>
    public void Summon(IEnumerable<Card?> cards)
    {
        if (!AreEnabled || Builder is not { } builder)
            return;
        var regions = Field.MapElements.ToDictionary(element => element, element => element.MapType == MapType.Wall ? 0 : element.GetReachable());
        foreach (var card in cards)
        {
            if (card != null)
                Summon(card, builder, regions);
        }
    }

    /// <summary>Lets some of the units that live in the building come out. If a card is given, only units of this card.</summary>
    public void EnqueueFrom(MapElement element, Card? onlyCard)
    {
        switch (element)
        {
            case IBarrack { Card: { } card } barrack when onlyCard == null || onlyCard == card:
                EnqueueSeveral(ReduceCount(barrack.SummonCount), element, card);
                break;
            case EvolutionLaboratory { EvolutionCard: { } card, IsEndEvolution: false } when onlyCard == null || onlyCard == card:
                Enqueue(element, card, RandomUtils.RangeNonSync(2, 10), isResident: true);
                break;
            case ReinforcementCastle castle:
                foreach (var (card, count) in castle.GetAvailableContents())
                {
                    if (onlyCard == null || onlyCard == card)
                        EnqueueSeveral(ReduceCount(ReduceCount(count)), element, card);
                }
                break;
        }
    }

    public void EnqueueSeveral(int amount, MapElement element, Card card)
    {
        for (; amount > 0; amount--)
            Enqueue(element, card, RandomUtils.RangeNonSync(25, 250), isResident: true);
    }

    /// <param name="delay">Delay in frames.</param>
    /// <param name="isResident">Whether the unit lives in the building, or is only a visitor.</param>
    public void Enqueue(MapElement element, Card card, int delay, bool isResident)
    {
        if (AreEnabled)
            queue.Enqueue(delay + (scheduler?.GameTime ?? 0), (element, card, isResident));
    }

    /// <summary>Removes the units that live in the building or are inside it. Can be called before the first field is built.</summary>
    public void Remove(MapElement home)
    {
        session.Field?.Units?[BattleSide.Defence].DestroyByHome(home);
        RemoveQueued(entry => entry.Element == home);
    }

    /// <param name="home">Null for units without a home.</param>
    public void Remove(Card card, MapElement? home)
    {
        Field.Units?[BattleSide.Defence].DestroyByCard(card, home!);
        RemoveQueued(entry => entry.Element == home && entry.Card == card);
    }

    public void RemoveAll()
    {
        foreach (var card in Player.Instance!.SelectedTeam.CardList)
        {
            if (card != null)
                Remove(card, null);
        }
        foreach (var element in Player.Instance.Field.MapElements)
        {
            if (element is IBarrack or ReinforcementCastle or EvolutionLaboratory)
                Remove(element);
        }
    }

    /// <summary>Moves the units of a building to its replacement. Without a replacement, removes them from the queue.</summary>
    public void Replace(MapElement oldElement, MapElement? newElement)
    {
        if (!AreEnabled)
            return;
        if (newElement == null)
        {
            RemoveQueued(entry => entry.Element == oldElement);
            return;
        }
        if (Field.Units != null)
        {
            foreach (var unit in Field.Units[BattleSide.Defence].All)
            {
                if (unit.Algorithm is BuildingModeAlgorithm walker)
                    walker.Citizen.OnBuildingUpgraded(oldElement, newElement);
            }
        }
        var heap = queue.BaseHeap;
        for (var i = 0; i < heap.Count; i++)
        {
            if (heap[i].Value.Element == oldElement)
                heap[i] = new(heap[i].Key, heap[i].Value with { Element = newElement });
        }
    }

    /// <summary>Runs one logic step.</summary>
    public void LogicUpdate()
    {
        if (scheduler == null || BackgroundMode.IsEnabled || !session.IsPeacefulUnitsMode || session.FieldObject == null || !AreEnabled)
            return;
        while (!queue.IsEmpty && queue.Peek().Key <= scheduler.GameTime)
            CreateUnit(queue.DequeueValue());
        scheduler.LogicUpdate();
    }

    private void OnHomeChanged(Unit unit, Citizen citizen) => session.FieldObject?.GetComponent<FieldComponent>()?.AdjustUnitHighlight(unit, citizen);

    private void Summon(Card card, UnitBuilder builder, Dictionary<MapElement, int> regions)
    {
        var likedBuildings = Field.MapElements.FindAll(element => Citizen.InterestedInBuilding(card.Type.Branch, element.MapType));
        var sizes = Field.ReachableMap.GetCountList();
        // Region 0 consists of the cells that aren't walkable.
        sizes[0] = 0;
        var weights = (int[])sizes.Clone();
        // Units prefer large regions, and those with buildings that they like.
        foreach (var element in likedBuildings)
            weights[regions[element]] += 2 * sizes[regions[element]];
        for (var remaining = ReduceCount(card.Type.UnitTotalCount); remaining > 0; remaining--)
        {
            // One unit in eight appears later, out of a building that it likes.
            if (likedBuildings.Count > 0 && RandomUtils.RangeNonSync(0, 8) == 0)
                Enqueue(RandomUtils.GetFromEnumerableNonSync(likedBuildings), card, RandomUtils.RangeNonSync(25, 250), isResident: false);
            else if (SelectRegion(weights) is > 0 and var region)
                builder.CreateBuildModeUnit(Field.Map.GetFixedPointPositionFromMapPosition(FindCell(region)), card, null, false);
        }
    }

    /// <summary>Selects a region at random, in proportion to the weights. Returns −1 if all weights are 0.</summary>
    private static int SelectRegion(int[] weights)
    {
        var draw = RandomUtils.RangeNonSync(0, weights.Sum());
        return Array.FindIndex(weights, weight => (draw -= weight) < 0);
    }

    /// <summary>Steps through all cells in a scattered order until one belongs to the region.</summary>
    private int FindCell(int region)
    {
        var cells = Field.ReachableMap.RawData;
        var stride = FindStride(cells.Length);
        // Half of the searches go through the cells backwards.
        if (RandomUtils.RangeNonSync(0, 2) == 1)
            stride = cells.Length - stride;
        var cell = RandomUtils.RangeNonSync(0, cells.Length);
        do
            cell = (cell + stride) % cells.Length;
        while (cells[cell] != region);
        return cell;
    }

    /// <summary>Returns a step size that divides the length with a remainder of 1, so that the steps visit every cell.</summary>
    internal static int FindStride(int length)
    {
        for (var distance = 0; ; distance++)
        {
            if (length % (PreferredStride + distance) == 1)
                return PreferredStride + distance;
            if (length % (PreferredStride - distance) == 1)
                return PreferredStride - distance;
        }
    }

    private void CreateUnit((MapElement Element, Card Card, bool IsResident) entry)
    {
        var element = entry.Element;
        if (!Field.MapElements.Contains(element))
            return;
        if (element.IsBeingMoved)
        {
            queue.Enqueue(scheduler!.GameTime + RetryDelay, entry);
            return;
        }
        var corner = Field.Map.GetXY(element.MapPosition);
        var start = Field.Map.GetPosFromXY(
            corner.t1 + RandomUtils.RangeNonSync(0, element.Width), corner.t2 + RandomUtils.RangeNonSync(0, element.Height));
        var cell = Field.FindEmptySpace(1, 1, start, Field.CheckReachability);
        // −1 if there is no free cell.
        if (cell >= 0)
            Builder?.CreateBuildModeUnit(Field.Map.GetFixedPointPositionFromMapPosition(cell), entry.Card, element, entry.IsResident);
    }

    private void OnCardChanged(MapElement element, Card? oldCard, Card? newCard)
    {
        if (oldCard != null)
            Remove(oldCard, element);
        if (newCard != null)
            EnqueueFrom(element, newCard);
    }

    private void RemoveQueued(Predicate<(MapElement Element, Card Card, bool IsResident)> condition)
    {
        for (var i = 0; i < queue.Count; i++)
        {
            if (!condition(queue.BaseHeap[i].Value))
                continue;
            queue.RemoveAt(i, true);
            // Start again, because the removal has changed the order of the heap.
            i = -1;
        }
    }
}
