using Tovari.Engine;

namespace Tovari;

/// <summary>Creates the views of units, and of the placeholders that represent them until they enter the field.</summary>
public partial class UnitBuilder : Component
{
    private readonly HashSet<UnitComponent> dummyUnitComponents = [];
    private readonly Queue<UnitComponent> preLoadUnitComponents = [];

    private Template unitPrefab = null!;
    private Template hpGaugePrefab = null!;
    private FieldComponent fieldComponent = null!;

    public event Action<DummyUnit> PutDummyUnitObservers = static _ => { };

    public void Initialize()
    {
        unitPrefab = Resources2.LoadPrefab(GameEnvironment.UnitPrefabPath, allowNull: false)!;
        hpGaugePrefab = Resources2.LoadPrefab(GameEnvironment.HpGaugePrefabPath, allowNull: false)!;
        fieldComponent = SceneObject.GetComponent<FieldComponent>() ?? GameEnvironment.GetFieldComponent()!;
        fieldComponent.Field.PutUnitObservers += OnPutUnit;
    }

    /// <summary>Creates a view in advance, so that the next new unit causes no delay.</summary>
    public void PreLoadUnitObject() => preLoadUnitComponents.Enqueue(CreateView(false));

    /// <param name="forceDummy">Whether to create placeholders even after the assault has begun or where no units may be placed.</param>
    /// <param name="parentDummy">The placeholder that selects the target for the new ones; null if each of them selects its own.</param>
    public void CreateNewUnitEvent(Card card, VectorFixedPoint2 fixedPos, VectorFixedPoint2 targetPos, bool forceDummy, DummyUnit? parentDummy)
    {
        var session = fieldComponent.GameLogicComponent;
        if (session.IsReplayMode)
            return;
        if (GameEnvironment.GetUITarget() == null)
        {
            DebugLog.LogWarning("GameEnvironment.GetUITarget() is Null");
            return;
        }
        var field = fieldComponent.Field;
        var battlePlayer = field.BattlePlayer!;
        if (!SummonEvent.CanSummon(battlePlayer, fixedPos, card.Id, false, forceDummy))
            return;
        if (!forceDummy && field.IsAssaulted)
        {
            session.SendAddReplayStep(new SummonEvent(card.Id, fixedPos, targetPos, false, field.Scheduler!.GameTime));
            return;
        }
        foreach (var dummy in battlePlayer.SummonDummyUnits(fixedPos, card, parentDummy) ?? [])
        {
            var view = GetOrCreateView();
            view.InitializeDummy(fieldComponent, dummy);
            SoundManager.PlaySummonSE(dummy.Card.Type);
            dummyUnitComponents.Add(view);
            PutDummyUnitObservers(dummy);
        }
    }

    /// <summary>Adds the units of a placeholder to the replay, from which the simulation creates them at the position of the placeholder.</summary>
    public void CreateRealUnits(DummyUnit dummyUnit, VectorFixedPoint2 targetPos, bool isAfterAssault)
    {
        var frame = fieldComponent.Field.Scheduler!.GameTime - (isAfterAssault ? 0 : 1);
        fieldComponent.GameLogicComponent.SendAddReplayStep(new SummonEvent(dummyUnit.Card.Id, dummyUnit.Position, targetPos, true, frame));
    }

    /// <summary>Creates a unit that walks around in the base.</summary>
    /// <param name="isHome">Whether the unit lives in <paramref name="summonedFrom"/>; otherwise it was only visiting that building.</param>
    public void CreateBuildModeUnit(VectorFixedPoint2 fixedPos, Card card, MapElement? summonedFrom, bool isHome)
    {
        var field = fieldComponent.Field;
        var unit = new Unit(field, card, BattleSide.Defence, fixedPos, false, true);
        field.PutUnit(unit, true);
        if (summonedFrom == null || unit.Algorithm is not BuildingModeAlgorithm { Citizen: var citizen })
            return;
        if (isHome)
            citizen.MarkHome(summonedFrom);
        else
            citizen.MarkVisited(summonedFrom);
    }

    protected override void OnDestroy()
    {
        if (fieldComponent != null!)
            fieldComponent.Field.PutUnitObservers -= OnPutUnit;
        preLoadUnitComponents.Clear();
        dummyUnitComponents.Clear();
    }

    private void OnPutUnit(Unit unit, bool isSilent)
    {
        dummyUnitComponents.RemoveWhere(static view => !view.Exists());
        var view = dummyUnitComponents.FirstOrDefault(view => view.IsMyDummy(unit));
        if (view != null)
        {
            dummyUnitComponents.Remove(view);
            view.Initialize(fieldComponent, unit);
            return;
        }
        GetOrCreateView().Initialize(fieldComponent, unit);
        if (!isSilent)
            SoundManager.PlaySummonSE(unit.Card.Type);
    }

    private UnitComponent GetOrCreateView()
    {
        if (!preLoadUnitComponents.TryDequeue(out var view))
            return CreateView(true);
        view.SceneObject.SetActive(true);
        return view;
    }

    private UnitComponent CreateView(bool isActive)
    {
        var unitObject = Scene.Instantiate(unitPrefab, Transform);
        Scene.Instantiate(hpGaugePrefab, unitObject.Transform);
        unitObject.SetActive(isActive);
        return unitObject.GetComponent<UnitComponent>()!;
    }
}
