using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>The lessons of the running battle.</summary>
internal sealed partial class BattleGuide
{
    private const int AmbushCard = 9200301;
    private const int FramesToAmbush = 20;

    /// <summary>Delay after the castle's destruction, in seconds. The effect for its star has ended by then.</summary>
    private const float SecondsToLastWords = 3.1f;

    private bool isSkillTold;

    /// <param name="StopsEffects">Whether the animations on the field pause with the battle.</param>
    private readonly record struct Lesson(Func<bool> IsDue, Func<IEnumerator> Play, bool StopsEffects = true);

    /// <summary>Plays each lesson when its topic occurs, until the castle is destroyed or the battle is over.</summary>
    private IEnumerator FollowBattle()
    {
        var buildings = Field.MapElements.ToArray();
        var (walls, riches) = (buildings.OfType<Wall>().ToArray(), buildings.OfType<ResourceBuilding>().ToArray());
        var (castle, trap) = (Field.Castle!, buildings.OfType<TrapAmbush>().FirstOrDefault());
        var lessons = new List<Lesson>
        {
            new(() => Array.Exists(walls, static wall => wall.IsDamaged), () => TellOfWalls(walls)),
            new(() => Array.Exists(walls, static wall => !wall.IsAlive), () => TellOfGap(walls)),
            new(() => trap != null && AreHalfDestroyed([.. riches.Select(static it => (it.Hp, it.MaxHp))]), () => TellOfAmbush(trap!)),
            new(() => !Array.Exists(riches, static it => it is ResourceProduceBuilding { IsAlive: true }), TellOfHorn, StopsEffects: false),
            new(() => !Array.Exists(riches, static it => it is ResourceStoreBuilding { IsAlive: true }), TellOfSkills, StopsEffects: false),
            new(() => isSkillTold && Field.Units[BattleSide.Defence].Count == 0, TellOfCamp),
        };
        while (castle.IsAlive && !Battle.BattleStatus.IsBattleOver)
        {
            // Not while the battle is already paused, for example by a skill's cut-in, which must end first.
            if (session.LogicSpeed > FixedPoint.ZERO && lessons.FindIndex(static lesson => lesson.IsDue()) is >= 0 and var next)
            {
                var lesson = lessons[next];
                lessons.RemoveAt(next);
                Pause(lesson.StopsEffects);
                yield return lesson.Play();
                Resume();
                // Waits for the battle's next frame, in which the player's action takes effect. The next lesson would pause the battle before that.
                for (var last = Battle.Scheduler.GameTime; Battle.Scheduler.GameTime == last && !Battle.BattleStatus.IsBattleOver;)
                    yield return null;
            }
            yield return null;
        }
        Pause();
        if (castle.IsAlive)
            yield break;
        yield return new WaitSeconds(SecondsToLastWords);
        yield return TutorialScenes.Say([.. Enumerable.Range(13057, 14)]);
    }

    /// <summary>Returns whether the buildings have lost half of their hit points in total, or one of them three quarters of its own.</summary>
    internal static bool AreHalfDestroyed((int Hp, int MaxHp)[] buildings)
        => Array.Exists(buildings, static it => it.Hp <= it.MaxHp / 4) || buildings.Sum(static it => it.Hp) <= buildings.Sum(static it => it.MaxHp) / 2;

    private static void Pause(bool stopEffects = true) => ReplayMainUIAction.ChangeLogicSpeed(FixedPoint.ZERO, null, stopEffects);

    private static void Resume() => ReplayMainUIAction.ChangeLogicSpeed(FixedPoint.ONE, null, stopEffects: true);

    private IEnumerator TellOfWalls(Wall[] walls)
    {
        yield return GuideCamera.Show(Array.Find(walls, static wall => wall.IsDamaged)!.Position, 0.3f);
        yield return SummonUnits(new Rectangle(38, 6, 6, 4), 2, 13030, 13031, 13032);
    }

    private static IEnumerator TellOfGap(Wall[] walls)
    {
        yield return GuideCamera.Show(Array.Find(walls, static wall => !wall.IsAlive)!.Position, 0.3f);
        yield return TutorialScenes.Say(13033, 13034, 13035, 13036);
    }

    private IEnumerator TellOfAmbush(TrapAmbush trap)
    {
        trap.ExecuteTouchEvent();
        trap.SetCard(new Card(Field.User!.Id, Master<CardType>.Get(AmbushCard), 0, 0, null, 0));
        trap.ForceActivate();
        // Lets the battle run until the ambushing units have come out.
        Resume();
        for (var last = Battle.Scheduler.GameTime + FramesToAmbush; Battle.Scheduler.GameTime < last && !Battle.BattleStatus.IsBattleOver;)
            yield return null;
        Pause();
        yield return GuideCamera.Show(trap.Position, 0.3f);
        yield return TutorialScenes.Say(13037, 13038, 13039, 13040);
    }

    private IEnumerator TellOfHorn()
    {
        var isUsed = false;
        yield return GuideCamera.Show(Middle, 0.5f);
        yield return TutorialScenes.Say(13054, 13055, 13056);
        Player.ForceTutorialReinforcementAvailable(Field);
        if (screen!.View.RootObject!.FindInChildren("GeneralAbilityButton01") is { } horn)
        {
            Player.OnGeneralAbilityUsed += Note;
            TutorialScenes.AddEffect(GUITemplatePaths.TUTORIAL_FLICK, horn);
            PointAt(horn, null, isSmall: false);
            yield return WaitFor(() => isUsed, static () => { });
            Player.OnGeneralAbilityUsed -= Note;
        }
        EndRequest();

        void Note() => isUsed = true;
    }

    private IEnumerator TellOfSkills()
    {
        var attackers = Field.Units[BattleSide.Attacker];
        yield return GuideCamera.Show(attackers.Count > 0 ? attackers.All.First().Position : Field.HQ!.Position, 0.3f);
        yield return TutorialScenes.Say(13041, 13042);
        yield return ShowPower();
        GivePower();
        if (screen!.View.RootObject!.GetComponentsInChildren<BattleCardComponent>().FirstOrDefault(static card => card.Skill is { CanActivate: true }) is { } ready)
            yield return UseSkill(ready);
        isSkillTold = true;
    }

    private IEnumerator TellOfCamp()
    {
        yield return GuideCamera.Show(Field.HQ!.Position, 0.3f);
        yield return TutorialScenes.Say(13052, 13053);
        // Shows the castle, so that the player doesn't miss its destruction.
        GuideCamera.Move(Field.Castle!.Position, 0.35f);
    }

    private IEnumerator ShowPower()
    {
        var gauges = screen!.View.RootObject!.GetComponentsInChildren<SkillPowerSliderUIViewComponent>();
        foreach (var gauge in gauges)
            TutorialScenes.AddEffect(GUITemplatePaths.TUTORIAL_SKILL_HIGHLIGHT, gauge.SceneObject);
        if (gauges.Count > 0)
            PointAt(gauges[gauges.Count / 2].SceneObject, Direction4.Down, isSmall: true);
        yield return TutorialScenes.Say(13043, 13044, 13045);
        TutorialScenes.DestroyIndicator();
        if (screen.View.RootObject!.FindInChildren("SkillPowerValue") is { } value)
        {
            TutorialScenes.AddEffect(GUITemplatePaths.TUTORIAL_COST_HIGHLIGHT, value);
            PointAt(value, Direction4.Left, isSmall: true);
        }
        yield return TutorialScenes.Say(13046, 13047);
        TutorialScenes.DestroyIndicator();
    }

    private IEnumerator UseSkill(BattleCardComponent card)
    {
        var isUsed = false;
        PointAt(card.SceneObject, Direction4.Down, isSmall: false);
        yield return TutorialScenes.Say(13048, 13049, 13050, 13051);
        TutorialScenes.DestroyIndicator();
        TutorialScenes.AddEffect(GUITemplatePaths.TUTORIAL_FLICK, card.body!);
        SkillGaugeComponent.IsDisabledForTutorial = false;
        Player.OnSkillUsed += Note;
        yield return WaitFor(() => isUsed, static () => { });
        Player.OnSkillUsed -= Note;
        SkillGaugeComponent.IsDisabledForTutorial = true;
        EndRequest();
        GuideCamera.Move(Middle, 0.35f);

        void Note() => isUsed = true;
    }

    /// <summary>Gives the player enough skill power to use a skill, because the lesson can't wait until he has earned it.</summary>
    private void GivePower() => Battle.AddSkillPower(Math.Max(0, BattlePlayer.SKILL_POWER_VALUE - Battle.SkillPower), AbilityEnemyCategory.None);

    private static void EndRequest()
    {
        NavigationUIAction.ForceClose();
        TutorialScenes.DestroyIndicator();
    }
}
