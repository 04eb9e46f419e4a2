namespace Tovari;

[WireType]
public class GetBattleHistoryCommand(BattleHistoryType historyType, int offset) : ServiceFunctionCommand<BattleHistories, BattleService>
{
    private readonly BattleHistoryType historyType = historyType;
    private readonly int offset = offset;

    public override BattleHistories Execute(BattleService service) => service.GetBattleHistory(historyType, offset);
}
