namespace Tovari;

/// <summary>An ability that a general has unlocked. After a battle in which it was used it has to reload.</summary>
public class GeneralAbility : IFlatSerializable<GeneralAbilityData>, IBaseFlatSerializable
{
    public GeneralAbility()
    {
    }

    /// <summary>Creates an ability that is ready for use.</summary>
    public GeneralAbility(int typeId) => (TypeId, ReloadedTime) = (typeId, TimeService.CommandTime);

    public event Action<GeneralAbility>? OnUsed;

    public int TypeId { get; private set; }

    /// <summary>Time from which the ability can be used again.</summary>
    public DateTime ReloadedTime { get; set; }

    public GeneralAbilityType Type => Master<GeneralAbilityType>.Get(TypeId);

    public bool IsReloaded(DateTime t) => ReloadedTime <= t;

    /// <summary>Returns the reload progress, from 0 (just used) to 1 (ready).</summary>
    public float GetChargeRatio(DateTime t) =>
        IsReloaded(t) ? 1 : Math.Clamp((float)(1 - (ReloadedTime - t).TotalSeconds / Type.ReloadSeconds), 0, 1);

    /// <summary>Starts the reload time at the end of a battle.</summary>
    /// <param name="battleEndTime">Current time for the game rules. In battles against other players, this is still the start of the battle.</param>
    public void SetUsed(DateTime battleEndTime) => ReloadedTime = battleEndTime.AddSeconds(Type.ReloadSeconds);

    /// <summary>
    /// Limits the remaining time to that of a full reload. It can be longer if the ability was used while the system clock was ahead.
    /// </summary>
    public void ResetFutureStartTimes(DateTime now) => ReloadedTime = TimeService.Min(ReloadedTime, now.AddSeconds(Type.ReloadSeconds));

    /// <summary>
    /// Makes the ability ready immediately. The price, in <see cref="ResourceType.GeneralResource"/>, depends on the remaining time.
    /// </summary>
    public void Reload(Player player)
    {
        var now = TimeService.CommandTime;
        if (IsReloaded(now))
            throw new VokCommonException("すでに使用可能です。");
        var price = ConversionUtils.TimeToGems((int)((ReloadedTime - now).Ticks / TimeSpan.TicksPerSecond));
        player.Resources.GeneralResource.Subtract(
            price, ResourceChangeReason.GENERAL_ABILITY_RELOAD, "::総大将アビリティのクールタイム時短に使用");
        ReloadedTime = now;
    }

    public void UseBy(BattlePlayer battlePlayer)
    {
        battlePlayer.UseGeneralAbility(this, TimeService.CommandTime);
        OnUsed?.Invoke(this);
    }

    public Offset<GeneralAbilityData> Serialize(FlatBufferBuilder fbb, bool finalize) =>
        finalize ? throw new NoIdentifierException() : GeneralAbilityData.CreateGeneralAbilityData(fbb, TypeId, ReloadedTime.ToBinary());

    public void Deserialize(GeneralAbilityData data) => (TypeId, ReloadedTime) = (data.TypeId, DateTime.FromBinary(data.ReloadedTime));

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
