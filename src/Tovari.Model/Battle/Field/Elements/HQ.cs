namespace Tovari;

/// <summary>The attacker's headquarters on the field that he attacks. The battle ends with it.</summary>
public class HQ : MapElement
{
    private Player? player;
    private General? general;
    private HqAbilityLogic? hqAbility;
    private bool isInitializedBattle;

    /// <summary>The player still drags it to its place.</summary>
    public bool IsDummy { get; set; }

    public override int MaxHp => player != null && general != null ? general.MaxHp(player) : base.MaxHp;

    public override BattleSide BattleSide => BattleSide.Attacker;

    public override MapType MapType => MapType.HQ;

    public HqAbilityType? HqAbilityType => general?.Type.HqAbilityType;

    /// <summary>In cells; 0 without a general, as is the next.</summary>
    public int HqAbilityRangeA => HqAbilityType?.GetRangeA(player!, general!) ?? 0;

    public int HqAbilityRangeB => HqAbilityType?.RangeB ?? 0;

    public static bool[,] GetBaseRooms() => Rooms.HQ;

    public override bool[,] GetRoomsInternal() => Rooms.HQ;

    public override bool[,] GetMatrix() => Matrix.HQ;

    /// <summary>Reads the attacker once a battle.</summary>
    public override void InitializeMinimalBattleContext()
    {
        if (isInitializedBattle)
            return;
        isInitializedBattle = true;
        player = Field.BattlePlayer!.AttackerPlayer;
        general = Field.BattlePlayer.Team.GetGeneral(player);
        base.InitializeMinimalBattleContext();
    }

    /// <summary>The general's ability reaches from here towards the defender's castle.</summary>
    public void StartHqAbility() => hqAbility = HqAbilityLogic.Create(Position, Field.Castle!.Position, Field, player!, general!);

    public override void Destroy()
    {
        hqAbility?.Destroy();
        hqAbility = null;
        player = null;
        general = null;
        base.Destroy();
    }
}
