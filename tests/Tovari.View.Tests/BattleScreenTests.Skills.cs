/*
 * Plays skills through simulated presses, drags and flicks on the cards, and checks both the
 * battle state and the signs on the card, such as arrow, glow, flash and description. A skill
 * needs a living platoon and enough morale, so the tests first deploy a card, by a drag or with
 * SendPlatoon, and then fill the morale. An upward flick on the card uses the skill, while
 * returning to the start cancels it. BattlePause.Begin and End stand for an animation that holds
 * the battle, which shows how input made during it is judged afterwards.
 */
using System.Numerics;

namespace Tovari;

/// <summary>Tests the use of skills, and how cards show that they are available.</summary>
public sealed partial class BattleScreenTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Skill_arrow_grows_with_the_drag_and_dragging_back_cancels_the_skill(bool isInterrupted)
    {
        StartBattle();
        var card = Battle.Team.CardList[0];
        var element = Find<BattleCardComponent>(it => it.Card == card);
        var start = GetInterfaceScreenPosition(element);
        // This first drag, from the card to the field, deploys the platoon. Later drags that start
        // on the same card concern its skill.
        Input.Drag(start, GetScreenPosition(FindFreePlace()));
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        WaitUntil(() => Battle.GetSkill(card)!.AnyAlive());
        var arrow = element.SceneObject.FindInChildren("Flick", includeInactive: true)!;

        Input.Press(start);
        Input.Wait(0.05f);
        // Pressing alone shows the arrow at its normal size. It grows with the distance, so 100
        // pixels must bring it to between 1.2 and 1.6.
        Assert.Equal((true, Vector3.One), (arrow.ActiveInHierarchy, arrow.Transform.LocalScale));
        MoveTo(start + new Vector2(0, 100));
        Assert.InRange(arrow.Transform.LocalScale.X, 1.2f, 1.6f);
        // The description has appeared by now.
        var description = Find<BattleElementDescriptionComponent>(static it => it.SceneObject.ActiveInHierarchy).SceneObject.GetComponent<Widget>()!;
        // The description must be fully opaque and must not cover the arrow that the player is
        // following.
        Assert.Equal((1, false), (description.Alpha, DeploymentTouch.IsOver(description, GetInterfaceScreenPosition(arrow.GetComponent<Widget>()!))));
        // In one case an animation interrupts the gesture while the pointer is held. The arrow and
        // the cancelling must work the same afterwards.
        if (isInterrupted)
            BattlePause.Begin();
        Step(0.2f);
        BattlePause.End();
        MoveTo(start);
        Assert.Equal(Vector3.One, arrow.Transform.LocalScale);
        Input.Release();
        Step(0.2f);
        Assert.False(Battle.GetSkill(card)!.IsUsed);

        // The same flick without the way back uses the skill. This proves that the skill was
        // available before and that the return alone had cancelled it.
        Input.Drag(start, start + new Vector2(0, 100));
        WaitUntil(() => Battle.GetSkill(card)!.IsUsed);

        void MoveTo(Vector2 pixel)
        {
            Input.Move(pixel, 0.1f);
            Step(0.2f);
        }
    }

    /// <summary>A dialog disables the colliders behind it. When it closes, it restores their earlier state, which may be out of date.</summary>
    [Fact]
    public void Platoon_placed_while_a_dialog_opens_can_use_its_skill()
    {
        StartBattle();
        var card = Battle.Team.CardList[0];
        var start = GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card));
        Input.Press(start);
        Input.Move(GetScreenPosition(FindFreePlace()), 0.2f);
        // The pointer is busy holding the card, so the dialog is opened through its action instead
        // of a click. The card is then released while the dialog is opening.
        new StopBattleButtonUIAction(GUIViewNGUI.GetFirstView<BattleScreenUIView>()!).Perform(null);
        Input.Release();
        Step(0.5f);
        Click<StopBattleButtonUIView>("CancelButton");
        Step(0.5f);
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        WaitUntil(() => Battle.GetSkill(card)!.AnyAlive());
        // This drag has an effect only if the card reacts to the pointer again after the dialog
        // has closed.
        Input.Drag(start, start + new Vector2(0, 100));
        WaitUntil(() => Battle.GetSkill(card)!.IsUsed);
    }

    [Fact]
    public void Card_lights_up_as_soon_as_morale_suffices_for_its_skill()
    {
        StartBattle();
        var card = Battle.Team.CardList[0];
        var element = Find<BattleCardComponent>(it => it.Card == card);
        Input.Drag(GetInterfaceScreenPosition(element), GetScreenPosition(FindFreePlace()));
        WaitUntil(() => Battle.GetSkill(card)!.AnyAlive());
        var lights = new List<bool>();
        element.SceneObject.GetComponentInChildren<SkillGaugeComponent>(includeInactive: true)!.IsEnoughPowerChangedObservers += lights.Add;
        // This brings morale to exactly one point below the cost. With a cost of 100 and 30 points
        // present, 69 are added, and the single point added later reaches 100.
        Battle.AddSkillPower(card.Type.SkillType()!.Cost - Battle.SkillPower - 1, AbilityEnemyCategory.None);
        Assert.Empty(lights);
        Battle.AddSkillPower(1, AbilityEnemyCategory.None);
        // No time passes after the last point, so the observer must be called within AddSkillPower
        // itself, and just once.
        Assert.Equal([true], lights);
    }

    [Fact]
    public void Card_glows_for_its_skill_only_after_deployment()
    {
        StartBattle();
        var glow = Find<BattleCardComponent>(it => it.Card == Battle.Team.CardList[0])
            .SceneObject.FindInChildren("Light", includeInactive: true)!.GetComponent<AlphaTweenSyncComponent>()!;
        // Morale is filled before the card is deployed, so the missing platoon is the one thing
        // that keeps the glow off.
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        Step(0.1f);
        Assert.False(glow.IsEnabledInScene);
        SendPlatoon(0);
        Assert.True(glow.IsEnabledInScene);
    }

    [Fact]
    public void Card_flashes_when_its_passive_skill_is_used()
    {
        var type = Player.Instance!.SelectedTeam.CardList[0].Type.SkillType()!;
        var originalKind = type.SkillKind;
        // The kind is changed before the battle starts. The skill type is master data that
        // outlives this battle, so the finally block restores it even if an assertion fails.
        type.SkillKind = SkillKind.NormalPlan;
        try
        {
            StartBattle();
            var card = SendPlatoon(0).Card;
            var flash = Find<BattleCardComponent>(it => it.Card == card).SceneObject.FindInChildren("PassiveFlash")!.GetComponent<SpriteWidget>()!;
            Step(0.1f);
            Assert.Equal(0, flash.Color.A);
            // No flick follows: with this kind of skill, sufficient morale alone must trigger the
            // flash. It has to be clearly visible after 0.1 seconds and gone 0.6 seconds later.
            Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
            Step(0.1f);
            Assert.True(flash.Color.A > 0.5f);
            Step(0.6f);
            Assert.Equal(0, flash.Color.A);
        }
        finally
        {
            type.SkillKind = originalKind;
        }
    }

    [Fact]
    public void Skill_arrow_is_hidden_while_the_tutorial_disables_skills()
    {
        StartBattle();
        var card = Battle.Team.CardList[0];
        var element = Find<BattleCardComponent>(it => it.Card == card);
        Input.Drag(GetInterfaceScreenPosition(element), GetScreenPosition(FindFreePlace()));
        WaitUntil(() => Battle.GetSkill(card)!.AnyAlive());
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        var arrow = element.SceneObject.FindInChildren("ReadyArrow", includeInactive: true)!;
        // The sequence covers both changes, from hidden to shown and back, while platoon and
        // morale stay the same.
        foreach (var isAllowed in (bool[])[false, true, false])
        {
            SkillGaugeComponent.IsDisabledForTutorial = !isAllowed;
            Step(0.1f);
            Assert.Equal(isAllowed, arrow.ActiveInHierarchy);
        }
    }

    [Fact]
    public void Tutorial_pointer_is_hidden_while_the_player_holds_a_card_for_its_skill()
    {
        StartBattle();
        var (card, position) = SendPlatoon(0);
        TutorialScenes.AddEffect(GUITemplatePaths.TUTORIAL_FLICK, Find<BattleCardComponent>(it => it.Card == card).SceneObject);
        // Instantiated objects get "(Clone)" appended to their name, so the pointer is searched
        // for under that name.
        var pointer = Scene.Find("Tutorial_UNIT_FLICK(Clone)")!;
        Input.Press(position);
        Step(0.1f);
        Assert.False(pointer.ActiveSelf);
        Input.Release();
        Step(0.1f);
        Assert.True(pointer.ActiveSelf);
    }

    [Fact]
    public void Card_stops_glowing_when_its_platoon_dies_during_the_skill_effect()
    {
        StartBattle();
        // The skill must last long enough for its platoon to die during the effect. A short one
        // could end by itself and switch the glow off, and a permanent one has no end.
        var index = Battle.Team.CardList.FindIndex(card => Battle.GetSkill(card)!.Logic is { EffectFrame: > 500, IsPermanentEffect: false });
        var (card, position) = SendPlatoon(index);
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        Input.Flick(position, position + new Vector2(0, 100));
        var element = Find<BattleCardComponent>(it => it.Card == card);
        var glow = element.SceneObject.FindInChildren("Light", includeInactive: true)!.GetComponent<AlphaTweenSyncComponent>()!;
        // The skill's animation pauses the battle, so the glow is examined after the pause is
        // over.
        WaitUntil(() => Battle.GetSkill(card)!.IsUsed && !BattlePause.IsActive);
        Step(0.5f);
        Assert.True(glow.IsEnabledInScene);
        // Each check damages the card's remaining units again until the card is marked as fallen.
        // The units are copied to an array first, since deaths can change the collection during
        // the loop.
        WaitUntil(() =>
        {
            foreach (var unit in Field.Units[BattleSide.Attacker].All.Where(unit => unit.Card == card).ToArray())
                unit.TryAcceptDamage(1000000, null);
            return element.SceneObject.FindInChildren("Fallen", includeInactive: true)!.ActiveSelf;
        });
        Step(0.5f);
        Assert.False(glow.IsEnabledInScene);
    }

    [Fact]
    public void Card_does_not_light_up_after_a_skill_without_duration()
    {
        // This card heals its platoon immediately.
        AddHeavySoldierToTeam();
        StartBattle();
        // The added soldier is the last card of the team, hence the index.
        var (card, position) = SendPlatoon(Battle.Team.CardList.Count - 1);
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        Input.Flick(position, position + new Vector2(0, 100));
        var light = Find<BattleCardComponent>(it => it.Card == card).SceneObject.FindInChildren("Bright", includeInactive: true)!.GetComponent<ProgressBar>()!;
        // Null means that the cut-in hasn't ended yet, which keeps it distinct from an empty bar
        // with the value 0. The observer reads the bar at the very moment the cut-in ends, so even
        // a brief flash would be noticed.
        float? lightAfterCutin = null;
        Battle.EndCutinObservers += () => lightAfterCutin = light.Value;
        WaitUntil(() => lightAfterCutin != null);
        Assert.Equal(0, lightAfterCutin);
    }

    [Fact]
    public void Skill_target_marks_disappear_with_their_card_while_the_field_is_hidden()
    {
        StartBattle();
        var card = Battle.Team.CardList[0];
        Input.Drag(GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card)), GetScreenPosition(FindFreePlace()));
        WaitUntil(() => Battle.GetSkill(card)!.AnyAlive());
        var marks = new SceneObject("held").AddComponent<SkillTargetMarksComponent>();
        marks.Skill = Battle.GetSkill(card);
        Step(0.1f);
        var field = GameEnvironment.GetFieldComponent()!;
        // The marks must exist at this point, or the empty result at the end would prove nothing.
        Assert.NotEmpty(FindTargetMarks());
        field.SetVisible(false);
        // The component is destroyed while the field is hidden, and the field is shown again
        // before the search. Marks that were merely hidden along with the field would then be
        // found.
        Scene.DestroyNow(marks);
        field.SetVisible(true);
        Assert.Empty(FindTargetMarks());
    }

    /// <summary>
    /// On a slow machine, a quick flick can begin and end between two frames. Moving the pointer back to the card cancels the skill.
    /// </summary>
    [Theory]
    [InlineData(0.2f, false, false)]
    [InlineData(0, false, false)]
    [InlineData(0.2f, true, false)]
    [InlineData(0.2f, false, true)]
    public void Skill_flicked_during_an_animation_is_used_after_it(float seconds, bool movesBack, bool isBehindDialog)
    {
        StartBattle();
        var (card, start) = SendPlatoon(0);
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        // The dialog opens before the animation starts, so the flick happens behind it and must
        // not be kept for later.
        if (isBehindDialog)
            new StopBattleButtonUIAction(GUIViewNGUI.GetFirstView<BattleScreenUIView>()!).Perform(null);
        BattlePause.Begin();
        Step(0.2f);
        Input.Press(start);
        Input.Move(start + new Vector2(0, 100), seconds);
        if (movesBack)
            Input.Move(start, seconds);
        Input.Release();
        Step(0.2f);
        // Another tap must not cancel the skill.
        Input.Tap(start);
        // During the animation a flick is merely remembered. The skill may be used once the pause
        // has ended.
        Assert.False(Battle.GetSkill(card)!.IsUsed);
        BattlePause.End();
        Step(0.5f);
        Assert.Equal(!movesBack && !isBehindDialog, Battle.GetSkill(card)!.IsUsed);
    }

    /// <summary>Players can't know exactly when an animation ends.</summary>
    [Theory]
    [InlineData(20, 100)]
    [InlineData(100, 0)]
    public void Flick_that_outlasts_an_animation_is_judged_by_its_end_position(int distanceDuringAnimation, int finalDistance)
    {
        StartBattle();
        var (card, start) = SendPlatoon(0);
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        BattlePause.Begin();
        Step(0.2f);
        Input.Press(start);
        Input.Move(start + new Vector2(0, distanceDuringAnimation), 0.1f);
        // The animation ends while the pointer is still held, so the rest of the gesture is made
        // in the running battle. A flick from 20 to 100 pixels counts, and one that returns from
        // 100 to 0 doesn't.
        BattlePause.End();
        Step(0.1f);
        Input.Move(start + new Vector2(0, finalDistance), 0.1f);
        Input.Release();
        Step(0.5f);
        Assert.Equal(finalDistance > 0, Battle.GetSkill(card)!.IsUsed);
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(2, false)]
    [InlineData(1, true)]
    [InlineData(2, true)]
    public void Two_skills_flicked_together_are_used_only_if_morale_suffices(int affordableSkills, bool usesBothHands)
    {
        StartBattle();
        var platoons = new[] { SendPlatoon(0), SendPlatoon(1) };
        // The morale covers exactly one or two skills, so it drops to zero when the affordable
        // number has been used.
        Battle.SkillPower = affordableSkills * BattlePlayer.SKILL_POWER_VALUE;
        if (usesBothHands)
        {
            // A second simulator acts as another finger. The separate loops for pressing, moving
            // and releasing keep both cards held at the same time.
            InputSimulator[] inputs = [Input, new InputSimulator(World, static _ => { }) { Device = PointingDevice.Finger }];
            foreach (var (input, (_, position)) in inputs.Zip(platoons))
                input.Press(position);
            foreach (var (input, (_, position)) in inputs.Zip(platoons))
                input.Move(position + new Vector2(0, 100), 0.1f);
            foreach (var input in inputs)
                input.Release();
        }
        else
        {
            // With one hand, the flicks come one after the other during the same animation, so
            // both are waiting when it ends.
            BattlePause.Begin();
            Step(0.2f);
            foreach (var (_, position) in platoons)
                Input.Flick(position, position + new Vector2(0, 100));
            BattlePause.End();
        }
        WaitUntil(() => !BattlePause.IsActive && Battle.SkillPower == 0);
        // The extra time gives a skill that isn't affordable the chance to appear in the recorded
        // events.
        Step(0.5f);
        Assert.Equal(affordableSkills, Battle.EventRecorder.Events<SkillEvent>().Count());
    }

    /// <summary>The animation can start before the drag, or during it if another finger uses a skill.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Dragging_a_card_to_the_field_during_an_animation_uses_no_skill(bool isPlaying)
    {
        StartBattle();
        Battle.AddSkillPower(Battle.MaxSkillPower, AbilityEnemyCategory.None);
        var card = Battle.Team.CardList[0];
        if (isPlaying)
            BattlePause.Begin();
        Input.Press(GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card)));
        Input.Move(GetScreenPosition(FindFreePlace()), 0.3f);
        // In this case the card is already over the field when the animation begins, so the drag
        // is interrupted instead of started during the pause.
        if (!isPlaying)
            BattlePause.Begin();
        Step(0.2f);
        BattlePause.End();
        Step(0.2f);
        Input.Release();
        Step(0.5f);
        // Morale is compared too, because a skill that was wrongly started would have consumed it.
        Assert.Equal((false, Battle.MaxSkillPower), (Battle.GetSkill(card)!.IsUsed, Battle.SkillPower));
    }

    [Fact]
    public void Tapping_a_card_shows_its_skill_description_for_two_seconds()
    {
        StartBattle();
        var card = Battle.Team.CardList[0];
        var start = GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card));
        Input.Drag(start, GetScreenPosition(FindFreePlace()));
        WaitUntil(() => Battle.GetSkill(card)!.AnyAlive());
        var text = Find<BattleElementDescriptionComponent>(static _ => true).SceneObject;
        var plate = text.GetComponent<Widget>()!;
        // The description isn't shown immediately when the card is pressed: during a flick, it would only flash.
        Input.Press(start);
        Input.Wait(0.1f);
        Assert.False(plate.IsVisible);
        Input.Release();
        Input.Wait(0.05f);
        Assert.True(plate.IsVisible);
        // Together with the wait before it, 1.75 seconds have passed since the release, so the
        // description is still there. The next step brings this to 2.15 seconds, beyond the
        // two-second limit.
        Step(1.7f);
        Assert.True(text.ActiveInHierarchy);
        Step(0.4f);
        Assert.False(text.ActiveInHierarchy);
    }
}
