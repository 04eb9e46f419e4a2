namespace Tovari;

/// <summary>Shoots normal or fire arrows, depending on the mode that the player has selected.</summary>
public class Ballista : Cannon
{
    /// <summary>Factor for the damage of fire arrows to units that are weak to fire.</summary>
    public const int DAMAGE_RATIO_FIRE = 20;

    /// <summary>Directions from the target to the aim, in 1/256 radian: 13 angles, evenly distributed over a full turn and shuffled.</summary>
    private static readonly int[] RANDOM_ANGLES = [990, 0, 247, 124, 495, 1485, 371, 1237, 1361, 742, 1114, 866, 619];

    /// <summary>Distances from the target to the aim, in units of 1/32768 cell. Negative ones reverse the direction.</summary>
    private static readonly int[] RANDOM_LENGTHS = [-12432, 9349, 1431, -8077, 1934, 8774, -5081, 4730, -13362, 1635, 11100];

    private static readonly FixedPoint LAUNCH_HEIGHT = FixedPoint.CreateFromRaw(1124);

    private BallistaMaster? ballistaMaster;
    private int counterAngle;
    private int counterLength;

    public BallistaMode Mode { get; private set; }

    /// <summary>The name of the weapon in the asset paths of its effects.</summary>
    public string ShellType => Mode == BallistaMode.Normal ? "Ballista" : "Ballista_Fire";

    public override MapType MapType => MapType.Ballista;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.BallistaMaster;

    public override WeakType? AttackType => Mode == BallistaMode.Fire ? WeakType.Fire : null;

    public override VectorFixedPoint3 CenterPosition3d => GetCenterPosition().ToVector3dAppendY(LAUNCH_HEIGHT);

    public override BuildingInfo BuildingInfo
    {
        get
        {
            var info = base.BuildingInfo;
            if (Mode != BallistaMode.Fire)
                return info;
            info.attackDamage = GetDisplayAttackDamage(ballistaMaster!.FireDamage, FireSpanFrame);
            if (GetReleasedMaxLevelMaster().GetSpecialization(new BallistaMaster()) is { DefenceMaster: { } shooting } best)
                info.maxLevelAttackDatame = GetDisplayAttackDamage(best.FireDamage, shooting.FireTime);
            return info;
        }
    }

    public void SwitchMode() => Mode = Mode == BallistaMode.Normal ? BallistaMode.Fire : BallistaMode.Normal;

    public override bool CheckWeakTypeTarget(FieldElement target) =>
        Mode == BallistaMode.Fire && target is Unit unit && unit.CheckWeakType(WeakType.Fire);

    /// <summary>Returns whether the hit is critical. Abilities that change the building's damage don't affect fire arrows.</summary>
    public bool CalculateDamageByUnit(Unit target, out int damage)
    {
        var isCritical = CheckWeakTypeTarget(target);
        damage = Mode == BallistaMode.Normal ? AttackDamage : ballistaMaster!.FireDamage * (isCritical ? DAMAGE_RATIO_FIRE : 1);
        return isCritical;
    }

    public override void InitializeMinimalBattleContext()
    {
        base.InitializeMinimalBattleContext();
        var (x, y) = Field.Map.GetXY(MapPosition);
        counterAngle = RandomUtils.GetPseudoRandomInt(x, y, 0, RANDOM_ANGLES.Length);
        counterLength = RandomUtils.GetPseudoRandomInt(counterAngle + x, y - counterAngle, 0, RANDOM_LENGTHS.Length);
    }

    /// <summary>Aims slightly beside the target. The arrow hits the target anyway.</summary>
    public override IShell CreateShell(Unit target)
    {
        var angle = FixedPoint.CreateFromRaw(RANDOM_ANGLES[counterAngle]);
        var length = RANDOM_LENGTHS[counterLength];
        var aim = target.Position + new VectorFixedPoint2((FixedPoint.Sin(angle) * length) >> 15, (FixedPoint.Cos(angle) * length) >> 15);
        counterAngle = (counterAngle + 1) % RANDOM_ANGLES.Length;
        counterLength = (counterLength + 1) % RANDOM_LENGTHS.Length;
        var speed = FixedPoint.CreateFromRaw(RandomUtils.GetPseudoRandomInt(counterAngle, counterLength, 0, 160) + 160);
        return new Arrow(Field, CenterPosition3d, aim, target.CenterPosition3d.y, speed, FixedPoint.ONE, FixedPoint.ZERO, this, target);
    }

    public override void InheritExceptMaster(MapElement father)
    {
        base.InheritExceptMaster(father);
        if (father is Ballista old)
            Mode = old.Mode;
    }

    public override void DeserializeSpecialization(Player? player, MapElementData data)
    {
        base.DeserializeSpecialization(player, data);
        Mode = data.GetSpecialization(new BallistaData())?.Mode ?? BallistaMode.Normal;
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset)
    {
        kind = MapElemDataSpec.BallistaData;
        offset = BallistaData.CreateBallistaData(fbb, Mode).Value;
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        GetSpecializedMaster(ref ballistaMaster);
    }

    protected override void OnHit(IShell shell)
    {
        if (shell.TargetElement is not Unit { IsAlive: true } target)
            return;
        var isCritical = CalculateDamageByUnit(target, out var damage);
        Strike(target, damage, isCritical);
    }
}
