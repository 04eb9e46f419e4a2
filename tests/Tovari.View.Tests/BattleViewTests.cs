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

    [Fact]
    public void Who_changes_sides_is_seen_on_the_other_until_he_is_blown_away()
    {
        Resources2.InstantiateFromLocal("LocalData/FieldElements/Prefabs/EffectCreater");
        PrepareStage(101);
        var (field, battle) = (session.Field!, session.Field!.BattlePlayer!);
        PlaceHeadquarters(battle);
        GUIView.CreatedViews.OfType<BattleScreenUIView>().Single().StartAssault();
        WaitUntil(() => session.currentMode == GameMode.BATTLE && !Loader.IsLoading);
        var unit = new Unit(field, battle.Team.CardList[0], BattleSide.Attacker, VectorFixedPoint2.ONE, true, false);
        field.PutUnit(unit, true);
        Step(0.2f);
        var (before, ring) = (unit.Component, FindRing());

        unit.EnqueueChangeBattleSide(BattleSide.Defence, 0, false);
        WaitUntil(() => unit.BattleSide == BattleSide.Defence);
        Step(0.2f);
        Assert.NotSame(before, unit.Component);
        Assert.NotEqual(ring, FindRing());

        unit.Blow();
        Step(0.1f);
        var view = Assert.Single(FindViews());
        Assert.True(view.Transform.Position.Y > 5);
        WaitUntil(() => !FindViews().Any());

        IEnumerable<UnitComponent> FindViews() => session.FieldObject!.GetComponentsInChildren<UnitComponent>().Where(it => it.FieldElement == unit);

        string? FindRing() => Assert.Single(FindViews()).SceneObject.FindInChildren("Shadow")!.GetComponent<SpriteRenderer>()!.Sprite?.Name;
    }
}
