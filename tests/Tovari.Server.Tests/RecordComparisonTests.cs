/*
 * Checks that RecordComparison tolerates differences between two records of a player that don't
 * matter. Each test makes two serialized records that differ in one known way and expects
 * FindDifference to return null, which means that it found nothing to report. The server serves
 * only to provide a realistic record.
 */
namespace Tovari.Server;

public sealed class RecordComparisonTests
{
    [Fact]
    public void Comparison_ignores_the_order_in_which_abilities_were_unlocked()
    {
        using var server = new GameServer();
        using var player = new TestClient(server, "センリ");
        var (record, now) = (SerializeUtils.GetByteArray(player.PlayerRecord), DateTime.UtcNow);
        Assert.Null(RecordComparison.FindDifference(UnlockAbilities(isLastFirst: false), UnlockAbilities(isLastFirst: true)));

        byte[] UnlockAbilities(bool isLastFirst)
        {
            // Each call reads its own copy of the same bytes and unlocks at the same fixed time,
            // so only the order differs.
            var copy = SerializeUtils.GetObject<Player>(record)!;
            copy.Resources.GeneralResource.SetAmount(10_000);
            var general = copy.CurrentTeamGeneral();
            general.Overwrite(general.Type.MaxLevel);
            var lessons = general.VisibleAbilityTypes.FindAll(type => general.CanUnlockAbility(type.Id));
            if (isLastFirst)
                lessons.Reverse();
            TimeService.RunWithCommandTime(now, () => lessons.ForEach(type => general.UnlockAbility(type.Id, copy)));
            // Reversing fewer than two lessons would change nothing, and the comparison would
            // prove nothing.
            Assert.True(lessons.Count > 1);
            return SerializeUtils.GetByteArray(copy);
        }
    }

    /// <summary>The server counts the play time less often than the client, so their records may differ.</summary>
    [Fact]
    public void Comparison_ignores_play_time_that_the_server_has_not_counted_yet()
    {
        using var server = new GameServer();
        using var player = new TestClient(server, "カナエ");
        var before = SerializeUtils.GetByteArray(player.PlayerRecord);
        player.PlayerRecord.QuestData.UpdateWithCount(QuestConditionType.PlayTime, 900, []);
        // Makes sure that the 900 really completed a quest, so the records do differ.
        Assert.Contains(player.PlayerRecord.QuestData.Quests, it => it.Conditions[0].ConditionType == QuestConditionType.PlayTime && it.IsCompleted(player.PlayerRecord.QuestData));
        Assert.Null(RecordComparison.FindDifference(before, SerializeUtils.GetByteArray(player.PlayerRecord)));
    }
}
