/*
 * Loads the picture that belongs to the map, registers its five positions by difficulty and keeps
 * track of which one is selected. SetActive is the one way to change the selection: it informs the
 * positions and moves the player's piece. Initialize must run before the other methods, since it
 * creates the sheet and fills the list they use. The gauge beside the picture is refreshed from
 * the same view.
 */
using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Shows a raid map's picture with its forts and boss, and keeps the selected position.</summary>
public class RaidBossEventMapUIViewComponent : Component
{
    /// <summary>The positions on the map: the start, the forts and the boss.</summary>
    private readonly List<IPieceComponent> list = [];
    private RaidBossEventMapSheetComponent mapSheetComponent = null!;

    [TemplateField] private GaugeComponent gaugeComponent;

    /// <summary>Parent of the map's picture.</summary>
    [TemplateField] private SceneObject? mapSheetParent;

    /// <summary>The selected position: None for the start, Performance for the boss, otherwise the difficulty of a fort.</summary>
    public Difficulty CurrentDifficulty { get; private set; }

    public RaidBossEventMapUIView View { get; private set; } = null!;

    public void Initialize(RaidBossEventMapUIView view)
    {
        View = view;
        var map = view.RaidBossEventMap!;
        var sheet = view.AddChild(mapSheetParent, Resources2.Load<Template>(UIUtils.GetMapTemplatePath(map), allowNull: false)!);
        mapSheetComponent = sheet.GetComponent<RaidBossEventMapSheetComponent>()!;
        mapSheetComponent.UpdateSheet(view);
        Add(Difficulty.None, sheet.GetComponentInNamedChild<StartComponent>("StartPoint", includeInactive: true)!);
        Add(Difficulty.Easy, sheet.GetComponentInNamedChild<PieceComponent>("Stage1", includeInactive: true)!);
        Add(Difficulty.Normal, sheet.GetComponentInNamedChild<PieceComponent>("Stage2", includeInactive: true)!);
        Add(Difficulty.Hard, sheet.GetComponentInNamedChild<PieceComponent>("Stage3", includeInactive: true)!);
        Add(Difficulty.Performance, sheet.GetComponentInNamedChild<GoalComponent>("GoalPoint", includeInactive: true)!);
        // Must follow the Add calls, because SetActive looks up the position in the list. This
        // first call places the player's piece directly; later ones let it walk.
        SetActive(map.LastAttackedDifficulty);
        gaugeComponent.Initialize(view);
    }

    public void UpdateEventMap(RaidBossEventMapUIView view)
    {
        gaugeComponent.Initialize(view);
        mapSheetComponent.UpdateSheet(view);
        // Passes the new state on to the positions without changing the selection. The player's
        // piece stays where it is, because its target is the same.
        SetActive(CurrentDifficulty);
    }

    public void SetActive(Difficulty argDifficulty)
    {
        CurrentDifficulty = argDifficulty;
        list.ForEach(piece => piece.SetActive(argDifficulty));
        // The difficulty must be one of those registered in Initialize, as Find returns null for
        // any other.
        mapSheetComponent.MoveOwnPieceTo(list.Find(piece => piece.Difficulty == argDifficulty)!.SceneObject);
    }

    private void Add(Difficulty difficulty, IPieceComponent pieceComponent)
    {
        pieceComponent.Initialize(this, difficulty);
        list.Add(pieceComponent);
    }
}

/// <summary>Shows the map's hit points and the remaining time.</summary>
public class GaugeComponent : Component
{
    [TemplateField] private ProgressBar hpGauge;
    [TemplateField] private Label hpLabel;
    [TemplateField] private RemainingTimeLongLabelComponent remainingTimeLabelComponent;

    /// <summary>
    /// Also called for each update of the map, not just once.
    /// </summary>
    public void Initialize(IRaidBossEventUIView view)
    {
        remainingTimeLabelComponent.Initialize(view);
        SetHpLabel(view.RaidBossEventMap!.Hp, view.RaidBossEventMap.MaxHp);
    }

    public void SetHpLabel(int hp, int maxHp)
    {
        hpLabel.Text = $"{UIUtils.ToAmount(hp)} / {UIUtils.ToAmount(maxHp)}";
        // The cast avoids integer division: 250 of 1000 gives 0.25, not 0. Without a positive
        // maximum the gauge is empty.
        hpGauge.Value = maxHp > 0 ? (float)hp / maxHp : 0;
    }
}
