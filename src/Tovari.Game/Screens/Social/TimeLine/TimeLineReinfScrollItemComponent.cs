/*
 * A timeline row for reinforcement requests that uses the common row's Initialize unchanged.
 */
namespace Tovari;

/// <summary>Somebody asks for units.</summary>
public class TimeLineReinfScrollItemComponent : TimeLineScrollItemComponent
{
    public void UpdateReinfGauge(int value, int max) => throw new NotImplementedException();
}
