using Tovari.Engine;

namespace Tovari;

/// <summary>The gauge to which the skill power of destroyed elements flies.</summary>
public interface IPowerBallGoal
{
    Transform Transform { get; }

    SceneObject GetFirstEmptyGauge();
}

/// <summary>The gauge to which the points of marked buildings fly.</summary>
public interface IBonusBallGoal
{
    Transform Transform { get; }

    Transform BallTarget { get; }

    void OnStartBonusBall(MapElement building, int gameTime);

    void OnReachedBonusBall(MapElement building, int gameTime);
}
