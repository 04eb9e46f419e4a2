/*
 * Tests how the magic laboratory queues, produces, refunds and hands out spells. Each test sends
 * commands to the laboratory through a SampleHome, moves the home's clock instead of waiting, and
 * then compares queue, stock and wallet. The laboratory field must refer to the element that
 * currently stands in the home, because the helper methods use it for their commands and counts.
 * Tests that upgrade or replace the building therefore assign it again.
 */
namespace Tovari;

[Collection("Shared state")]
public sealed class MagicLaboratoryTests : IDisposable
{
    private readonly SampleHome home = new();
    private MagicLaboratory laboratory;

    public MagicLaboratoryTests()
    {
        // At its highest level, the laboratory can produce all spells and has room for five.
        laboratory = home.AddBuilding<MagicLaboratory>(VKBuildingType.MagicLaboratory, 4);
        // This pays for all orders in these tests. The cancellation test also expects exactly this
        // amount again after its refunds.
        Wallet.Wheat.SetMaxAmount(10000);
        Wallet.Wheat.SetAmount(10000);
    }

    private UserResources Wallet => home.Player.Resources;

    public void Dispose() => home.Dispose();

    [Fact]
    public void Spells_of_one_type_are_queued_together_and_finished_over_time()
    {
        // The second Heal joins the entry of the first although Rage was ordered in between, so
        // three orders give two entries.
        OrderSpells(SpellLogicType.Heal, SpellLogicType.Rage, SpellLogicType.Heal);
        Assert.Equal([(SpellLogicType.Heal, 2), (SpellLogicType.Rage, 1)], laboratory.TimedMagicProducer.ProduceMagics.Select(static magic => (magic.LogicType, magic.Num)));
        var (finished, refreshes) = (0, 0);
        laboratory.FinishCreationObservers += () => finished++;
        laboratory.TimedMagicProducer.OnRefreshObservers += () => refreshes++;

        // Two Heals are done and Rage has run for one minute. Both completions are caught up in
        // one go, which reports two finished spells but only one refresh of the queue.
        home.Clock.UtcNow += GetCreateTime(SpellLogicType.Heal) * 2 + TimeSpan.FromMinutes(1);
        Assert.Equal(GetCreateTime(SpellLogicType.Rage) - TimeSpan.FromMinutes(1), laboratory.TimedMagicProducer.CurrentTime);
        Assert.Equal((2, 0, 2, 1), (CountCompleted(SpellLogicType.Heal), CountCompleted(SpellLogicType.Rage), finished, refreshes));
        // Far longer than the rest of the queue needs, so the laboratory becomes idle long before
        // this time.
        home.Clock.UtcNow += TimeSpan.FromDays(30);
        laboratory.Synchronize();
        Assert.Equal((1, 3, false), (CountCompleted(SpellLogicType.Rage), laboratory.SpellNum, laboratory.TimedMagicProducer.IsWorking));

        // Time during which the laboratory was idle doesn't count for the next spell.
        home.Clock.UtcNow += TimeSpan.FromMinutes(1);
        OrderSpells(SpellLogicType.Heal);
        Assert.Equal(GetCreateTime(SpellLogicType.Heal), laboratory.TimedMagicProducer.CurrentTime);
    }

    [Fact]
    public void Cancelling_a_spell_refunds_its_price_and_keeps_the_current_progress()
    {
        OrderSpells(SpellLogicType.Heal, SpellLogicType.Heal, SpellLogicType.Rage);
        home.Clock.UtcNow += TimeSpan.FromMinutes(1);
        // Freeze isn't in the queue, so nothing happens. The next call removes the waiting Heal
        // and leaves the minute of progress; the one after it removes the Heal in production, and
        // Rage starts with its full time.
        Cancel(SpellLogicType.Freeze);
        Cancel(SpellLogicType.Heal);
        Assert.Equal(GetCreateTime(SpellLogicType.Heal) - TimeSpan.FromMinutes(1), laboratory.TimedMagicProducer.CurrentTime);
        Cancel(SpellLogicType.Heal);
        Assert.Equal(GetCreateTime(SpellLogicType.Rage), laboratory.TimedMagicProducer.CurrentTime);
        Cancel(SpellLogicType.Rage);
        Assert.Equal(10000, Wallet.Wheat.Amount);
        // An empty queue refuses a cancellation, unlike a filled queue that lacks the type.
        Assert.Equal("魔法が生産中ではありません。", Assert.Throws<VokCommonException>(() => Cancel(SpellLogicType.Rage)).Message);
    }

    [Fact]
    public void Spell_order_is_refused_without_room_or_wheat()
    {
        // Queued spells take up room before they are finished, so the queue alone fills the
        // laboratory.
        OrderSpells([.. Enumerable.Repeat(SpellLogicType.Heal, laboratory.MaxSpellNum)]);
        Assert.Equal("魔法がいっぱいです！", Assert.Throws<VokCommonException>(() => OrderSpells(SpellLogicType.Heal)).Message);
        Cancel(SpellLogicType.Heal);
        // Room is free again, so only the price can stop this order. The refusal must leave both
        // the single wheat and the number of spells as they were.
        Wallet.Wheat.SetAmount(1);
        Assert.Equal("資源が足りません！", Assert.Throws<VokCommonException>(() => OrderSpells(SpellLogicType.Heal)).Message);
        Assert.Equal((1, laboratory.MaxSpellNum - 1), (Wallet.Wheat.Amount, laboratory.SpellNum));
    }

    [Fact]
    public void Gems_finish_the_whole_queue()
    {
        // With an empty queue this does nothing and, unlike the call without gems below, doesn't
        // throw.
        FinishByGems();
        OrderSpells(SpellLogicType.Heal, SpellLogicType.Rage);
        Assert.False(laboratory.CanFinishByGems);
        Assert.Throws<VokCommonException>(FinishByGems);
        Wallet.Gems!.AddForFree(1000, ResourceChangeReason.CHEAT);
        // The price comes from the summed time of both spells, converted once, and not from two
        // prices added up.
        var price = ConversionUtils.TimeToGems((int)(GetCreateTime(SpellLogicType.Heal) + GetCreateTime(SpellLogicType.Rage)).TotalSeconds);
        FinishByGems();
        Assert.Equal((1000 - price, 2, false), (Wallet.Gems.Amount, laboratory.CompletedSpellNum, laboratory.TimedMagicProducer.IsWorking));
    }

    [Fact]
    public void Spell_can_be_used_only_once()
    {
        OrderSpells(SpellLogicType.Heal);
        home.Clock.UtcNow += GetCreateTime(SpellLogicType.Heal);
        laboratory.SubtractSpell(SpellLogicType.Heal);
        Assert.Equal("魔法がありません！", Assert.Throws<VokCommonException>(() => laboratory.SubtractSpell(SpellLogicType.Heal)).Message);
        // A type that was never produced is refused with the same message as one that is used up.
        Assert.Equal("魔法がありません！", Assert.Throws<VokCommonException>(() => laboratory.SubtractSpell(SpellLogicType.AttackReinforcementCastle)).Message);
        Assert.Equal(0, laboratory.SpellNum);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Spells_and_queue_are_kept_when_an_upgrade_ends_or_is_cancelled(bool isCancelled)
    {
        // The laboratory from the constructor can't be upgraded further, so a new one at the
        // default level takes its place.
        laboratory.Destroy();
        laboratory = home.AddBuilding<MagicLaboratory>(VKBuildingType.MagicLaboratory);
        OrderSpells(SpellLogicType.Heal);
        // The queued Heal counts in SpellNum while the building is under construction.
        laboratory = home.Upgrade(laboratory);
        Assert.Equal(1, laboratory.SpellNum);
        if (isCancelled)
            laboratory = (MagicLaboratory)home.Execute(new CancelConstructionCommand { Building = laboratory }).OutMapElement!;
        else
        {
            home.Clock.UtcNow = laboratory.BuildCompleteTime;
            laboratory = (MagicLaboratory)home.Execute(new CompleteUpgradeCommand { Building = laboratory }).OutMapElement!;
        }
        home.Clock.UtcNow += GetCreateTime(SpellLogicType.Heal);
        laboratory.Synchronize();
        Assert.Equal(1, CountCompleted(SpellLogicType.Heal));
        // Only a completed upgrade adds Rage to the spells on offer; a cancelled one leaves the
        // list of the old level.
        Assert.Equal(isCancelled ? [SpellLogicType.Heal] : [SpellLogicType.Heal, SpellLogicType.Rage], laboratory.SpellList.Select(static spell => spell.SpellLogicType));
    }

    private static TimeSpan GetCreateTime(SpellLogicType type) => Master<SpellType>.GetList().Find(spell => spell.SpellLogicType == type)!.CreateTime;

    /// <summary>
    /// Counts finished spells only, whereas SpellNum includes those in the queue.
    /// </summary>
    private int CountCompleted(SpellLogicType type) => laboratory.GetSpellBy(type)!.Num;

    private void OrderSpells(params SpellLogicType[] types)
    {
        // Sends one command per spell, so those before a refused one stay in the queue.
        foreach (var type in types)
            home.Execute(new AddProduceSpellCommand { Building = laboratory, Type = type });
    }

    private void Cancel(SpellLogicType type) => home.Execute(new RemoveProduceSpellCommand { Building = laboratory, Type = type });

    private void FinishByGems() => home.Execute(new FinishProduceSpellsByGemsCommand { Building = laboratory });
}
