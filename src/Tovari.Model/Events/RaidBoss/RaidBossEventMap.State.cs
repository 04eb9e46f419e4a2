using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>What can still be done with a map, and what battles change.</summary>
public partial class RaidBossEventMap
{
    private RaidBossEventMapType? mapType;

    /// <summary>Null when the masters don't know it.</summary>
    public RaidBossEventMapType? MapType => mapType ??= Master<RaidBossEventMapType>.GetOrDefault(MapTypeId);

    public bool IsAlive() => Hp > 0;

    public bool IsActive() => !this.IsEnd();

    public bool CanJoin() => IsAlive() && IsActive();

    public bool IsOver() => this.IsEnd() || GotReward;

    /// <summary>Also after its end a beaten map waits for those who fought there, as long as the event lasts.</summary>
    public bool CanInteract() => IsActive() || !IsAlive() && Joined && !GetEventOverStatus();

    public bool IsActiveParticipant() => Joined && !GotReward && CanInteract();

    public bool GetEventOverStatus() => Master<RaidBossEventMaster>.GetOrDefault(EventId)?.IsPlayable() != true;

    public void SetMaxHp()
    {
        if (MapType is { } type)
            MaxHp = Hp = type.MaxHp.GetValue(Level);
        else
            LogService.LogWarning($"MapTypeId: {MapTypeId} は見つかりませんでした");
    }

    /// <param name="totalHpReduction">By all battles so far.</param>
    public void SubtractHp(int totalHpReduction) => Hp = Math.Max(0, MaxHp - totalHpReduction);

    public void SetLastAttackdedDifficulty(Difficulty difficulty) => LastAttackedDifficulty = difficulty;

    public void SetFirstTimeAttack(bool firstTimeAttack) => FirstTimeAttack = firstTimeAttack;

    public void SetMembersCount(int membersCount, bool joined, bool gotReward) =>
        (MembersCount, Joined, GotReward) = (membersCount, joined, gotReward);

    public void SetLastRequestDate(DateTime date) => LastRequestDate = date;

    /// <summary>Why the player can't call for help now.</summary>
    /// <param name="wait">How long he must wait; only with <see cref="RaidBossRequestResult.WAIT_COOLDOWN"/>.</param>
    public RaidBossRequestResult CheckRequest(long userId, DateTime now, out TimeSpan wait)
    {
        wait = TimeSpan.Zero;
        if (OwnerPlayerId != userId)
            return RaidBossRequestResult.NOT_OWNED;
        if (!CanJoin())
            return RaidBossRequestResult.ALREADY_OVER;
        if (!Joined || MembersCount == 0)
            return RaidBossRequestResult.ATTACK_FIRST;
        var elapsed = now - TimeService.ReadServerDate(LastRequestDate);
        // A clock that was put back must not lock him out.
        if (elapsed < TimeSpan.Zero || elapsed >= MIN_REQUEST_SPAN)
            return RaidBossRequestResult.SUCCESS;
        wait = MIN_REQUEST_SPAN - elapsed;
        return RaidBossRequestResult.WAIT_COOLDOWN;
    }
}
