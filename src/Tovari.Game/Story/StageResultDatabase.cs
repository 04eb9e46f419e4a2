namespace Tovari;

/// <summary>How the player did in the stages of the stories.</summary>
public partial class StageResultDatabase
{
    private readonly Dictionary<int, int> stars = [];

    public bool IsStageCleared(int stageId) => stars.GetValueOrDefault(stageId) > 0;
}
