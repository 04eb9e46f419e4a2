namespace Tovari;

/// <summary>Reports of events for analytics, which are not collected at present. The calls mark events that are worth counting.</summary>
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
