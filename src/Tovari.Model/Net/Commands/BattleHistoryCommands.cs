/*
 * Carries a history type and an offset to BattleService.GetBattleHistory and returns its answer
 * unchanged; the offset is passed on without a range check here.
 */
namespace Tovari;

[WireType]
public class GetBattleHistoryCommand(BattleHistoryType historyType, int offset) : ServiceFunctionCommand<BattleHistories, BattleService>
{
    /// <summary>The maximum number of battles in a response.</summary>
    public const int SHOW_LIMIT = 10;

    private readonly BattleHistoryType historyType = historyType;
    private readonly int offset = offset;

    public override BattleHistories Execute(BattleService service) => service.GetBattleHistory(historyType, offset);
}
