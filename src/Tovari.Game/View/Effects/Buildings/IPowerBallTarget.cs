using Tovari.Engine;

namespace Tovari;

/// <summary>The gauge that shows the skill power. Balls fly to it from destroyed buildings and units.</summary>
public interface IPowerBallTarget
{
    Transform Transform { get; }

    SceneObject GetFirstEmptyGauge();
}

/// <summary>The gauge that shows the score. Balls fly to it from destroyed buildings that give a bonus.</summary>
public interface IBonusBallTarget
{
    Transform Transform { get; }

    Transform BallTarget { get; }

    void OnStartBonusBall(MapElement building, int gameTime);

    void OnReachedBonusBall(MapElement building, int gameTime);
}
