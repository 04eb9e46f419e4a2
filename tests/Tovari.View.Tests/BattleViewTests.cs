using System.Numerics;

namespace Tovari;

/// <summary>What is seen on the field while a battle runs.</summary>
[Collection("Clock")]
public sealed class BattleViewTests : SessionStage
{
    private const int StageWithBoulders = 304;

    [Fact]
    public void A_boulder_is_seen_where_it_rolls()
    {
        PrepareStage(StageWithBoulders);
        var (field, battle) = (session.Field!, session.Field!.BattlePlayer!);
        PlaceHeadquarters(battle);
        GUIView.CreatedViews.OfType<BattleScreenUIView>().Single().StartAssault();
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading);

        var ball = field.MapElements.OfType<TrapBall>().First();
        var view = (MapElementComponent)ball.Component!;
        var victim = ball.GetCenterPosition() + new VectorFixedPoint2(4, 0);
        field.PutUnit(new Unit(field, battle.Team.CardList[0], BattleSide.Attacker, victim, true, false), true);
        WaitUntil(() => ball.IsMoving);
        var from = view.Transform.Position;
        Step(0.5f);
        Assert.True(Vector3.Distance(from, view.Transform.Position) > 5);
        var shown = session.FieldComponent!.GetWorldPositionFromFixedPointPosition(ball.Position3d);
        Assert.Equal(0, Vector3.Distance(shown + PositionComponent.TrapOffset, view.Transform.Position), 0.01f);
    }
}
