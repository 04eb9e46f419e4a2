/*
 * Casts spells with simulated pointers and fingers, and checks that other gestures, such as
 * panning, zooming or tapping a card, cast none. Each test calls CreateSpells before StartBattle,
 * so the player enters the battle with finished spells. A spell is either selected by a tap on the
 * bar and cast by a tap on the field, or dragged from the bar to its target. Battle.GetUsedSpells
 * then tells how many were cast. Tests with several fingers drive InputDevices directly, and they
 * need a step between touches for the game to see them.
 */
using System.Numerics;

namespace Tovari;

/// <summary>Tests spells: selecting, dragging and casting them.</summary>
public sealed partial class BattleScreenTests
{
    [Fact]
    public void Selected_spell_is_cast_once_by_tapping_the_field()
    {
        CreateSpells();
        StartBattle();
        var spell = Player.Instance!.Spells[0];
        var element = Find<BattleSpellComponent>(it => it.Element == spell);

        Input.Tap(GetInterfaceScreenPosition(element));
        Assert.Same(spell, BattleElementComponent.SelectedElement);
        var position = FindFreePlace();
        Input.Tap(GetScreenPosition(position));
        WaitUntil(() => Battle.GetUsedSpells().Count > 0);

        // The single spell is used up, so its number falls to zero. The tap that follows must
        // therefore cast nothing more.
        Assert.Equal((SpellLogicType.Heal, 0), (Assert.Single(Battle.GetUsedSpells()), spell.Num));
        Input.Tap(GetScreenPosition(position));
        Step(0.5f);
        Assert.Single(Battle.GetUsedSpells());
    }

    /// <param name="rest">Time between the press and the movement, in seconds.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(0.4f)]
    public void Dragging_the_field_slowly_casts_no_spell(float rest)
    {
        CreateSpells();
        StartBattle();
        Input.Tap(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        var (before, pixel) = (Camera.Main!.Transform.Position, GetScreenPosition(FindFreePlace()));
        Input.Press(pixel);
        Input.Wait(rest);
        // The pointer takes a whole second for 100 pixels, which makes this a pan of the map and
        // not a tap. With a rest of 0.4 seconds, the movement begins after the finger has been
        // held still.
        Input.Move(pixel + new Vector2(100, 0), 1);
        Input.Release();
        Step(0.5f);
        Assert.Empty(Battle.GetUsedSpells());
        // The camera must have moved, which proves that the gesture reached the field and was
        // taken as a pan.
        Assert.True(Vector3.Distance(before, Camera.Main!.Transform.Position) > 1);
    }

    [Fact]
    public void Spell_dragged_from_the_bar_is_cast_where_it_is_dropped()
    {
        CreateSpells();
        Resources2.InstantiateFromLocal("LocalData/FieldElements/Prefabs/EffectCreater");
        StartBattle();
        var element = Find<BattleSpellComponent>(static _ => true);
        // Dropping the spell on the bar cancels it.
        Input.Drag(GetInterfaceScreenPosition(element), GetInterfaceScreenPosition(element) + new Vector2(-60, 0));
        Step(0.5f);
        Assert.Empty(Battle.GetUsedSpells());

        var position = FindFreePlace();
        Input.Drag(GetInterfaceScreenPosition(element), GetScreenPosition(position));
        WaitUntil(() => Battle.GetUsedSpells().Count > 0);
        var cast = Battle.EventRecorder.Events<SpellEvent>().Single();
        // The cast position may differ from the drop position by a fraction of a cell, so just the
        // whole part of the difference is compared.
        Assert.Equal((0, 0), ((cast.Pos - position).x.ToInt(), (cast.Pos - position).y.ToInt()));

        // Until the spell ends, a circle surrounds the cell where it was cast. At scale 1, the circle has a radius of ten cells.
        var cell = new VectorFixedPoint2(cast.Pos.x.ToInt(), cast.Pos.y.ToInt());
        var circle = session.FieldObject!.GetComponentsInChildren<MagicAnimatorComponent>().Single().SceneObject;
        Assert.Equal(session.FieldComponent!.GetWorldPositionFromFixedPointPosition(cell), circle.Transform.Position);
        // The area is the wanted radius in cells, so an area of 25 would give a scale of 2.5.
        Assert.Equal(new Vector3(Master<SpellType>.Get(101).Area / 10f), circle.Transform.LocalScale);
        // The circle can end by being destroyed or by being deactivated, and both count.
        WaitUntil(() => !circle.Exists() || !circle.ActiveInHierarchy);
        // The circle must not vanish before all effects of the spell are due. Five effects 60 time
        // units apart, for example, need more than 300.
        Assert.True(Battle.Scheduler.GameTime > Master<SpellType>.Get(101).ProcessTimeSpan * Master<SpellType>.Get(101).ProcessCount);
    }

    [Fact]
    public void Selected_spell_stays_selected_when_the_last_platoon_is_placed()
    {
        CreateSpells();
        StartBattle();
        var last = Battle.Team.CardList[^1];
        // The other platoons are placed by events, without the pointer. The last one is dragged
        // after the spell has been selected, which is the moment under test.
        foreach (var card in Battle.Team.CardList.SkipLast(1))
            session.SendAddReplayStep(new SummonEvent(card.Id, FindFreePlace(), Field.Castle!.Position, false, Battle.Scheduler.GameTime));
        Step(0.5f);
        Input.Tap(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        Input.Drag(GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == last)), GetScreenPosition(FindFreePlace()));
        Step(0.5f);
        // That the last card can't be summoned any more confirms that the drag really placed its
        // platoon.
        Assert.Equal((false, Player.Instance!.Spells[0]), (Battle.CanSummon(last), BattleElementComponent.SelectedElement));
    }

    [Fact]
    public void Tapping_a_card_as_an_animation_ends_casts_no_spell()
    {
        CreateSpells();
        StartBattle();
        Input.Tap(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        BattlePause.Begin();
        Step(0.2f);
        // The press falls into the animation and the release comes after it. The tap belongs to
        // the card and must not be taken for a tap on the field, where the selected spell would be
        // cast.
        Input.Press(GetInterfaceScreenPosition(Find<BattleCardComponent>(static _ => true)));
        Input.Wait(0.05f);
        BattlePause.End();
        Input.Wait(0.05f);
        Input.Release();
        Step(0.5f);
        Assert.Empty(Battle.GetUsedSpells());
    }

    /// <summary>The finger on the spell can be the first or the second one, and can stay on the bar or leave it.</summary>
    [Theory]
    [InlineData(0, 150)]
    [InlineData(1, 20)]
    [InlineData(1, 150)]
    public void Pinch_with_one_finger_on_the_spell_zooms_without_casting_it(int onSpell, int distance)
    {
        CreateSpells();
        StartBattle();
        var (devices, size) = (World.Module<InputDevices>(), Camera.Main!.Size);
        var (spell, position) = (GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)), GetScreenPosition(FindFreePlace()));
        devices.PressFinger(0, onSpell == 0 ? spell : position);
        World.Step(0.05f);
        devices.PressFinger(1, onSpell == 1 ? spell : position);
        World.Step(0.05f);
        for (var step = 1; step <= 4; step++)
        {
            // The finger on the spell moves up in four equal parts: a distance of 150 gives 37.5,
            // 75, 112.5 and 150 pixels. The other finger moves down 10 pixels at a time, which
            // changes the gap and so zooms.
            devices.MoveFinger(onSpell, spell + new Vector2(0, distance * step / 4f));
            devices.MoveFinger(1 - onSpell, position + new Vector2(0, -10 * step));
            World.Step(0.05f);
        }
        // The finger on the field is lifted first. The other one is then alone for a frame, and
        // its release must still not count as dropping the spell.
        devices.LiftFinger(1 - onSpell);
        World.Step(0.05f);
        devices.LiftFinger(onSpell);
        Step(0.5f);
        Assert.Empty(Battle.GetUsedSpells());
        Assert.NotEqual(size, Camera.Main.Size);
    }

    [Fact]
    public void Slight_pinch_on_the_field_casts_no_spell()
    {
        CreateSpells();
        StartBattle();
        Input.Tap(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        // The fingers hardly move, from 60 to 61, so the pinch could be mistaken for a tap.
        Input.Pinch(GetScreenPosition(FindFreePlace()), 60, 61);
        Step(0.5f);
        Assert.Empty(Battle.GetUsedSpells());
    }

    /// <summary>Two fingers that drag from the bar must not zoom.</summary>
    [Fact]
    public void Spell_and_platoon_can_be_dragged_at_the_same_time()
    {
        CreateSpells();
        StartBattle();
        var (devices, card, position) = (World.Module<InputDevices>(), Battle.Team.CardList[0], GetScreenPosition(FindFreePlace()));
        devices.PressFinger(0, GetInterfaceScreenPosition(Find<BattleCardComponent>(it => it.Card == card)));
        devices.PressFinger(1, GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        Step(0.1f);
        // A platoon is shown above the finger that drags it.
        devices.MoveFinger(0, position - new Vector2(0, 60));
        devices.MoveFinger(1, position);
        Step(0.1f);
        // The fingers are lifted one after the other, so each drop must work while the state of
        // the other drag differs.
        foreach (var finger in (int[])[0, 1])
        {
            devices.LiftFinger(finger);
            Step(0.2f);
        }
        Assert.Equal((false, 1), (Battle.CanSummon(card), Battle.GetUsedSpells().Count));
    }

    /// <summary>If the general has no usable ability, no ability button replaces the button for placing the headquarters.</summary>
    [Fact]
    public void Spell_can_be_cast_where_the_headquarters_button_was()
    {
        CreateSpells();
        Player.Instance!.SelectedTeam.GetGeneral(Player.Instance).EquipmentAbilityIds.Clear();
        StartBattle();
        Input.Tap(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        // The button's position is still looked up through its component, but the tap there must
        // now reach the field.
        Input.Tap(GetInterfaceScreenPosition(Find<HQDragDropCardComponent>(static _ => true)));
        Step(0.5f);
        Assert.Single(Battle.GetUsedSpells());
    }

    /// <summary>On a slow machine, the tap can begin one frame after the fingers that zoomed were lifted.</summary>
    [Fact]
    public void Tap_right_after_a_zoom_casts_the_selected_spell()
    {
        CreateSpells();
        StartBattle();
        Input.Tap(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        var (devices, position) = (World.Module<InputDevices>(), GetScreenPosition(FindFreePlace()));
        devices.PressFinger(0, position);
        devices.PressFinger(1, position + new Vector2(100, 0));
        // Each World.Step is one long frame of 0.2 seconds, so the new press comes in the frame
        // right after both fingers were lifted.
        World.Step(0.2f);
        devices.LiftFinger(0);
        devices.LiftFinger(1);
        World.Step(0.2f);
        devices.PressFinger(0, position);
        World.Step(0.2f);
        devices.LiftFinger(0);
        Step(0.5f);
        Assert.Single(Battle.GetUsedSpells());
    }

    [Fact]
    public void Dragging_finger_casts_no_spell_when_a_second_finger_taps()
    {
        CreateSpells();
        StartBattle();
        Input.Tap(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        var (devices, position) = (World.Module<InputDevices>(), GetScreenPosition(FindFreePlace()));
        // The simulator plays the finger that keeps dragging, while the second finger is
        // controlled through the devices.
        Input.Device = PointingDevice.Finger;
        Input.Press(position);
        Input.Move(position + new Vector2(30, 0), 0.3f);
        devices.PressFinger(1, position + new Vector2(-100, 100));
        // The second finger touches the screen for just 0.04 seconds, which would be a valid tap
        // if no other finger were dragging.
        Input.Wait(0.04f);
        devices.LiftFinger(1);
        Step(0.1f);
        Input.Release();
        Step(0.5f);
        Assert.Empty(Battle.GetUsedSpells());
    }

    /// <summary>The second click can be at a slightly different position.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(12)]
    public void A_double_click_casts_one_spell(float offset)
    {
        // With two spells in store, the second click would find another one to cast, so the test
        // can't pass merely because the spells have run out.
        CreateSpells(amount: 2);
        StartBattle();
        Input.Tap(GetInterfaceScreenPosition(Find<BattleSpellComponent>(static _ => true)));
        var position = GetScreenPosition(FindFreePlace());
        Input.Tap(position);
        Input.Wait(0.1f);
        Input.Tap(position + new Vector2(offset, 0));
        Step(0.5f);
        Assert.Single(Battle.GetUsedSpells());
        // After a longer pause, a tap at the same place casts the second spell. The spell stayed
        // selected, and only the quick repetition was ignored.
        Input.Tap(position);
        Step(0.5f);
        Assert.Equal(2, Battle.GetUsedSpells().Count);
    }

    /// <summary>
    /// Gives the player finished spells without waiting for their production. The amount must be at
    /// least 1, because the laboratory's level is the amount minus one.
    /// </summary>
    private static void CreateSpells(int amount = 1)
    {
        // A laboratory of level 0 can store one spell, and each further level one more.
        var laboratory = (MagicLaboratory)Player.Instance!.Field.CreateMapElement(0, MapType.MagicLaboratory, 0, amount - 1, findEmpty: true)!;
        // The spell type is registered first, and each completed production then adds one spell.
        // The logic type passed below is the one that the tests expect in the list of used spells.
        laboratory.RegisterSpell(Master<SpellType>.Get(101));
        for (var i = 0; i < amount; i++)
            laboratory.OnCompleteProduce(SpellLogicType.Heal);
    }
}
