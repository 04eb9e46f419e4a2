using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>The lessons during the assault.</summary>
internal sealed partial class BattleGuide
{
    private const int AmbushCardTypeId = 9200301;
    private const int AmbushAppearanceFrames = 20;

    /// <summary>Time for the effect of the star that the player wins by destroying the castle, in seconds.</summary>
    private const float DelayBeforeLastTexts = 3.1f;

    private bool areSkillsExplained;

    /// <param name="StopsEffects">Whether the animations on the field pause with the battle.</param>
    private readonly record struct Lesson(Func<bool> IsDue, Func<IEnumerator> Play, bool StopsEffects = true);

    /// <summary>Plays each lesson when its topic occurs, until the castle is destroyed or the battle is over.</summary>
    private IEnumerator PlayBattleLessons()
    {
        var buildings = Field.MapElements.ToArray();
        var (walls, resourceBuildings) = (buildings.OfType<Wall>().ToArray(), buildings.OfType<ResourceBuilding>().ToArray());
        var (castle, trap) = (Field.Castle!, buildings.OfType<TrapAmbush>().FirstOrDefault());
        var lessons = new List<Lesson>
        {
            new(() => Array.Exists(walls, static wall => wall.IsDamaged), () => ExplainWalls(walls)),
            new(() => Array.Exists(walls, static wall => !wall.IsAlive), () => ExplainWallGap(walls)),
            new(() => trap != null && AreHalfDestroyed([.. resourceBuildings.Select(static it => (it.Hp, it.MaxHp))]), () => ExplainAmbush(trap!)),
            new(() => !Array.Exists(resourceBuildings, static it => it is ResourceProduceBuilding { IsAlive: true }), ExplainGeneralAbility, StopsEffects: false),
            new(() => !Array.Exists(resourceBuildings, static it => it is ResourceStoreBuilding { IsAlive: true }), ExplainSkills, StopsEffects: false),
            new(() => areSkillsExplained && Field.Units[BattleSide.Defence].Count == 0, ExplainHQ),
        };
        while (castle.IsAlive && !Battle.BattleStatus.IsBattleOver)
        {
            // No lesson begins while the battle is already paused, for example by a skill's cut-in.
            if (session.LogicSpeed > FixedPoint.ZERO && lessons.FindIndex(static lesson => lesson.IsDue()) is >= 0 and var next)
            {
                var lesson = lessons[next];
                lessons.RemoveAt(next);
                Pause(lesson.StopsEffects);
                yield return lesson.Play();
                Resume();
                // Waits for the battle's next frame, in which the player's action takes effect. Otherwise, the next lesson could pause the battle
                // before that frame.
                for (var last = Battle.Scheduler.GameTime; Battle.Scheduler.GameTime == last && !Battle.BattleStatus.IsBattleOver;)
                    yield return null;
            }
            yield return null;
        }
        Pause();
        if (castle.IsAlive)
            yield break;
        yield return new WaitSeconds(DelayBeforeLastTexts);
        yield return TutorialScenes.ShowTexts([.. Enumerable.Range(13057, 14)]);
    }

    /// <summary>Returns whether the buildings have lost half of their total hit points, or a single building three quarters of its own.</summary>
    internal static bool AreHalfDestroyed((int Hp, int MaxHp)[] buildings)
        => Array.Exists(buildings, static it => it.Hp <= it.MaxHp / 4) || buildings.Sum(static it => it.Hp) <= buildings.Sum(static it => it.MaxHp) / 2;

    private static void Pause(bool stopEffects = true) => ReplayMainUIAction.ChangeLogicSpeed(FixedPoint.ZERO, null, stopEffects);

    // The last argument has no effect here: it only applies to the speed 0.
    private static void Resume() => ReplayMainUIAction.ChangeLogicSpeed(FixedPoint.ONE, null, stopEffects: true);

    /// <summary>Lets the player place archers, who can shoot over walls.</summary>
    private IEnumerator ExplainWalls(Wall[] walls)
    {
        yield return GuideCamera.MoveAndWait(Array.Find(walls, static wall => wall.IsDamaged)!.Position, 0.3f);
        yield return SummonUnits(new Rectangle(38, 6, 6, 4), 2, 13030, 13031, 13032);
    }

    private static IEnumerator ExplainWallGap(Wall[] walls)
    {
        yield return GuideCamera.MoveAndWait(Array.Find(walls, static wall => !wall.IsAlive)!.Position, 0.3f);
        yield return TutorialScenes.ShowTexts(13033, 13034, 13035, 13036);
    }

    private IEnumerator ExplainAmbush(TrapAmbush trap)
    {
        // Makes the trap visible, puts a card into it and releases the card's units.
        trap.ExecuteTouchEvent();
        trap.SetCard(new Card(Field.User!.Id, Master<CardType>.Get(AmbushCardTypeId), 0, 0, null, 0));
        trap.ForceActivate();
        // Lets the battle run until the ambushing units have come out.
        Resume();
        for (var last = Battle.Scheduler.GameTime + AmbushAppearanceFrames; Battle.Scheduler.GameTime < last && !Battle.BattleStatus.IsBattleOver;)
            yield return null;
        Pause();
        yield return GuideCamera.MoveAndWait(trap.Position, 0.3f);
        yield return TutorialScenes.ShowTexts(13037, 13038, 13039, 13040);
    }

    private IEnumerator ExplainGeneralAbility()
    {
        var isUsed = false;
        yield return GuideCamera.MoveAndWait(FieldCentre, 0.5f);
        yield return TutorialScenes.ShowTexts(13054, 13055, 13056);
        Player.ForceTutorialReinforcementAvailable(Field);
        if (screen!.View.RootObject!.FindInChildren("GeneralAbilityButton01") is { } horn)
        {
            Player.OnGeneralAbilityUsed += MarkAsUsed;
            TutorialScenes.AddEffect(GUITemplatePaths.TUTORIAL_FLICK, horn);
            ShowArrow(horn, null, isSmall: false);
            yield return WaitForTask(() => isUsed, static () => { });
            Player.OnGeneralAbilityUsed -= MarkAsUsed;
        }
        CloseTextAndRemovePointers();

        void MarkAsUsed() => isUsed = true;
    }

    private IEnumerator ExplainSkills()
    {
        var attackers = Field.Units[BattleSide.Attacker];
        yield return GuideCamera.MoveAndWait(attackers.Count > 0 ? attackers.All.First().Position : Field.HQ!.Position, 0.3f);
        yield return TutorialScenes.ShowTexts(13041, 13042);
        yield return ExplainSkillPower();
        AddMissingSkillPower();
        if (screen!.View.RootObject!.GetComponentsInChildren<BattleCardComponent>().FirstOrDefault(static card => card.Skill is { CanActivate: true }) is { } ready)
            yield return UseSkill(ready);
        areSkillsExplained = true;
    }

    private IEnumerator ExplainHQ()
    {
        yield return GuideCamera.MoveAndWait(Field.HQ!.Position, 0.3f);
        yield return TutorialScenes.ShowTexts(13052, 13053);
        // Shows the castle, so that the player doesn't miss its destruction.
        GuideCamera.Move(Field.Castle!.Position, 0.35f);
    }

    private IEnumerator ExplainSkillPower()
    {
        var gauges = screen!.View.RootObject!.GetComponentsInChildren<SkillPowerSliderUIViewComponent>();
        foreach (var gauge in gauges)
            TutorialScenes.AddEffect(GUITemplatePaths.TUTORIAL_SKILL_HIGHLIGHT, gauge.SceneObject);
        if (gauges.Count > 0)
            ShowArrow(gauges[gauges.Count / 2].SceneObject, Direction4.Down, isSmall: true);
        yield return TutorialScenes.ShowTexts(13043, 13044, 13045);
        TutorialScenes.DestroyIndicator();
        if (screen.View.RootObject!.FindInChildren("SkillPowerValue") is { } value)
        {
            TutorialScenes.AddEffect(GUITemplatePaths.TUTORIAL_COST_HIGHLIGHT, value);
            ShowArrow(value, Direction4.Left, isSmall: true);
        }
        yield return TutorialScenes.ShowTexts(13046, 13047);
        TutorialScenes.DestroyIndicator();
    }

    private IEnumerator UseSkill(BattleCardComponent card)
    {
        var isUsed = false;
        ShowArrow(card.SceneObject, Direction4.Down, isSmall: false);
        yield return TutorialScenes.ShowTexts(13048, 13049, 13050, 13051);
        TutorialScenes.DestroyIndicator();
        TutorialScenes.AddEffect(GUITemplatePaths.TUTORIAL_FLICK, card.body!);
        SkillGaugeComponent.IsDisabledForTutorial = false;
        Player.OnSkillUsed += MarkAsUsed;
        yield return WaitForTask(() => isUsed, static () => { });
        Player.OnSkillUsed -= MarkAsUsed;
        SkillGaugeComponent.IsDisabledForTutorial = true;
        CloseTextAndRemovePointers();
        GuideCamera.Move(FieldCentre, 0.35f);

        void MarkAsUsed() => isUsed = true;
    }

    /// <summary>Gives the player enough skill power to use a skill, because the lesson can't wait until he has earned it.</summary>
    private void AddMissingSkillPower() => Battle.AddSkillPower(Math.Max(0, BattlePlayer.SKILL_POWER_VALUE - Battle.SkillPower), AbilityEnemyCategory.None);

    private static void CloseTextAndRemovePointers()
    {
        NavigationUIAction.ForceClose();
        TutorialScenes.DestroyIndicator();
    }
}
