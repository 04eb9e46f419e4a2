using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Reports the result of a stage's battle, with the player's inputs, so that the server can repeat the battle.</summary>
[WireType]
public class ReportCampaignResultCommand : ServiceFunctionCommand<ReportCampaignResult, CampaignService>
{
    private readonly IArguments arguments;

    public ReportCampaignResultCommand(IArguments arguments) => this.arguments = arguments;

    public override ReportCampaignResult Execute(CampaignService service) => service.ReportResults(arguments);

    public interface IArguments
    {
        /// <summary>The stage's id.</summary>
        int StageNum { get; set; }

        /// <summary>The resources that the attacker hasn't taken.</summary>
        Dictionary<ResourceType, int> RemainingRes { get; set; }

        int StarNum { get; set; }

        /// <summary>The index of the player's team, from 0.</summary>
        int TeamNum { get; set; }

        /// <summary>How often each card can still be summoned, by card id.</summary>
        Dictionary<long, int> SummonCounters { get; set; }

        int[] UsedGeneralAbilityIds { get; set; }

        BattleResult? BattleResult { get; set; }

        EventRecorder? EventRecorder { get; set; }

        int RngSeed { get; set; }

        DateTime BattleStartTime { get; set; }

        /// <summary>Only set for raid boss stages, like the next two properties.</summary>
        long EventMapId { get; set; }

        long EventMapOwnerUserId { get; set; }

        Difficulty StageDifficulty { get; set; }
    }

    [WireType]
    public class Arguments : IArguments
    {
        public int StageNum { get; set; }

        public Dictionary<ResourceType, int> RemainingRes { get; set; } = [];

        public int StarNum { get; set; }

        public int TeamNum { get; set; }

        public Dictionary<long, int> SummonCounters { get; set; } = [];

        public int[] UsedGeneralAbilityIds { get; set; } = [];

        public BattleResult? BattleResult { get; set; }

        public EventRecorder? EventRecorder { get; set; }

        public int RngSeed { get; set; }

        public DateTime BattleStartTime { get; set; }

        public long EventMapId { get; set; }

        public long EventMapOwnerUserId { get; set; }

        public Difficulty StageDifficulty { get; set; }
    }
}
