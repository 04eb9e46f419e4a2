namespace Tovari;

[WireType]
public class ClearTimeReward
{
    public ClearTimeRank Rank { get; set; }

    public int BorderTimeSeconds { get; set; }

    public StoryMedalReward Reward { get; set; }
}
