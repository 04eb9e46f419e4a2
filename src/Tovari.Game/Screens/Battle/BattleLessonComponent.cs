using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Explains each element of a battle when the player first sees it, with one sentence and sometimes an arrow. The battle isn't paused.
/// </summary>
public class BattleLessonComponent : UpdatableMonoBehaviour
{
    private const float ReadingSeconds = 9;

    [TemplateField] private Label label;

    private FieldComponent? view;
    private SceneObject? screen;
    private BattleLessons? lessons;
    private SceneObject? arrow;
    private float secondsLeft;

    private BattlePlayer Battle => view!.Field.BattlePlayer!;

    /// <param name="screen">Parent of the cards and gauges.</param>
    public void Initialize(FieldComponent view, SceneObject screen)
    {
        if (GameEnvironment.GetVokSettings().IsSkipTutorial)
            return;
        (this.view, this.screen, lessons) = (view, screen, BattleLessons.Load());
        view.Field.MapElementDestroyObservers += TellOfMorale;
        Battle.ChangeSkillPowerObservers += TellOfSkills;
        view.Field.StartBattleModeObservers += TellOfSpells;
        if (view.Field.Castle is { } castle)
            Tell(BattleLesson.Marks, "施設の上の数字は、こわすとたまる士気です。", view.GetMapElementComponent(castle)?.SceneObject);
    }

    public void TellOfCamp(HQ camp)
    {
        if (lessons != null && camp.HqAbilityType is { } ability)
            Tell(BattleLesson.Camp, $"線の内側が、部隊長の力の範囲です。{ability.Flavor}。", view!.GetMapElementComponent(camp)?.SceneObject);
    }

    public override void FastUpdate()
    {
        if (secondsLeft > 0 && (secondsLeft -= Time.Delta) <= 0)
            Hide();
    }

    public void Hide()
    {
        secondsLeft = 0;
        Scene.Destroy(arrow);
        arrow = null;
        SceneObject.SetActive(false);
    }

    protected override void OnCreate() => SceneObject.SetActive(false);

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Scene.Destroy(arrow);
        if (lessons == null)
            return;
        view!.Field.MapElementDestroyObservers -= TellOfMorale;
        view.Field.StartBattleModeObservers -= TellOfSpells;
        if (view.Field.BattlePlayer is { } battle)
            battle.ChangeSkillPowerObservers -= TellOfSkills;
    }

    private void TellOfMorale(MapElement fallen)
    {
        if (fallen.HasSkillPower)
            Tell(BattleLesson.Gauge, "この目もりが士気です。施設をこわすと、たまります。", screen!.FindInChildren("Gauge01"));
    }

    private void TellOfSkills(int change)
    {
        // Without an arrow: the card already shows one that points up, in the direction of the flick.
        if (screen!.GetComponentsInChildren<BattleCardComponent>().Any(static card => card.Skill is { CanActivate: true }))
            Tell(BattleLesson.Skill, "光ったカードを上へはじくと、技が出ます。どの隊も一回だけです。");
    }

    private void TellOfSpells()
        => Tell(BattleLesson.Spell, "魔法は、使いたい場所まで引いていって、はなします。", screen!.GetComponentInChildren<BattleSpellComponent>()?.SceneObject);

    private void Tell(BattleLesson lesson, string text, SceneObject? about)
    {
        if (about == null || !Tell(lesson, text))
            return;
        arrow = GUIViewUtils.CreateArrow(about, isSmallArrow: true, Direction4.Down).SceneObject;
        // Keeps the arrow behind windows that the player opens meanwhile.
        GUIViewNGUI.SetSortingOrderAndDepth(arrow, 0);
    }

    /// <returns>False if the player has already seen the lesson.</returns>
    private bool Tell(BattleLesson lesson, string text)
    {
        if (!lessons!.TryBegin(lesson))
            return false;
        Hide();
        label.Text = text;
        secondsLeft = ReadingSeconds;
        SceneObject.SetActive(true);
        return true;
    }
}
