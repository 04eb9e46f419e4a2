namespace Tovari;

/// <summary>How the player did in the stages of the stories.</summary>
public partial class StageResultDatabase
{
    public bool IsStageCleared(int stageId) => throw new NotImplementedException();
}
