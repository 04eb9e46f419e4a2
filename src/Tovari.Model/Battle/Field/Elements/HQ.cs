namespace Tovari;

/// <summary>The attacker's headquarters on the defender's field. The battle ends when they are destroyed.</summary>
public class HQ : MapElement
{
    private Player? player;
    private General? general;
    private HqAbilityLogic? hqAbility;
    private bool isInitializedBattle;

    /// <summary>Whether the player can still move the headquarters.</summary>
    public bool IsDummy { get; set; }

    public override int MaxHp => player != null && general != null ? general.MaxHp(player) : base.MaxHp;

    public override BattleSide BattleSide => BattleSide.Attacker;

    public override MapType MapType => MapType.HQ;

    public HqAbilityType? HqAbilityType => general?.Type.HqAbilityType;

    /// <summary>
    /// Size of the area of the headquarters' ability, in cells: radius of a circle, length of a fan or half the width of a line. 0 without a general.
    /// </summary>
    public int HqAbilityRangeA => HqAbilityType?.GetRangeA(player!, general!) ?? 0;

    /// <summary>Half the angle of a fan, in degrees.</summary>
    public int HqAbilityRangeB => HqAbilityType?.RangeB ?? 0;

    public static bool[,] GetBaseRooms() => Rooms.HQ;

    public override bool[,] GetRoomsInternal() => Rooms.HQ;

    public override bool[,] GetMatrix() => Matrix.HQ;

    /// <summary>Reads the attacker and his general. Only the first call has an effect.</summary>
    public override void InitializeMinimalBattleContext()
    {
        if (isInitializedBattle)
            return;
        isInitializedBattle = true;
        player = Field.BattlePlayer!.AttackerPlayer;
        general = Field.BattlePlayer.Team.GetGeneral(player);
        base.InitializeMinimalBattleContext();
    }

    /// <summary>Starts the headquarters' ability, which affects an area of the field.</summary>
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
