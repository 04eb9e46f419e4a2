namespace Tovari;

/// <summary>Events for analytics. The Log methods are empty, because no such data is collected at present.</summary>
public abstract partial class MapElement
{
    public virtual string GetAnalysisKey(long userId) => $"{userId}&{FieldSequenceId}";

    public void LogBuildStartKPI(long userId)
    {
    }

    public void LogBuildCompleteKPI(long userId)
    {
    }

    public void LogBuildCancelKPI(long userId)
    {
    }

    public void LogPopupKPI(long userId)
    {
    }

    public void LogRemoveKPI(long userId)
    {
    }

    public void LogMoveKPI(long userId, VectorFixedPoint2 from, VectorFixedPoint2 to)
    {
    }
}
