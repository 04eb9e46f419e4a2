using Tovari.Engine;

namespace Tovari;

/// <summary>Explains the elements of a battle once, with a short text and in most cases an arrow. The battle isn't paused.</summary>
public class BattleLessonComponent : UpdatableMonoBehaviour
{
    private const float DisplaySeconds = 9;

    [TemplateField] private Label label;

    private FieldComponent? view;
    private SceneObject? screen;

    /// <summary>
    /// The lessons that the player has already seen. Null if no lessons are shown: in the tutorial's battle, or if the settings skip the tutorial.
    /// </summary>
    private BattleLessons? seenLessons;

    private SceneObject? arrow;
    private float remainingSeconds;

    private BattlePlayer Battle => view!.Field.BattlePlayer!;

    /// <param name="screen">Root object of the battle's screen, which contains the cards and gauges.</param>
    public void Initialize(FieldComponent view, SceneObject screen)
    {
        if (GameEnvironment.GetVokSettings().IsSkipTutorial)
            return;
        (this.view, this.screen, seenLessons) = (view, screen, BattleLessons.Load());
        view.Field.MapElementDestroyObservers += ExplainMorale;
        Battle.ChangeSkillPowerObservers += ExplainSkills;
        view.Field.StartBattleModeObservers += ExplainSpells;
        if (view.Field.Castle is { } castle)
            Explain(BattleLesson.Marks, "施設の上の数字は、こわすとたまる士気です。", view.GetMapElementComponent(castle)?.SceneObject);
    }

    public void ExplainHQ(HQ hq)
    {
        if (seenLessons != null && hq.HqAbilityType is { } ability)
            Explain(BattleLesson.Camp, $"線の内側が、部隊長の力の範囲です。{ability.Flavor}。", view!.GetMapElementComponent(hq)?.SceneObject);
    }

    public override void FastUpdate()
    {
        if (remainingSeconds > 0 && (remainingSeconds -= Time.Delta) <= 0)
            Hide();
    }

    public void Hide()
    {
        remainingSeconds = 0;
        Scene.Destroy(arrow);
        arrow = null;
        SceneObject.SetActive(false);
    }

    protected override void OnCreate() => SceneObject.SetActive(false);

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Scene.Destroy(arrow);
        if (seenLessons == null)
            return;
        view!.Field.MapElementDestroyObservers -= ExplainMorale;
        view.Field.StartBattleModeObservers -= ExplainSpells;
        if (view.Field.BattlePlayer is { } battle)
            battle.ChangeSkillPowerObservers -= ExplainSkills;
    }

    private void ExplainMorale(MapElement destroyedElement)
    {
        if (destroyedElement.HasSkillPower)
            Explain(BattleLesson.Gauge, "この目もりが士気です。施設をこわすと、たまります。", screen!.FindInChildren("Gauge01"));
    }

    private void ExplainSkills(int skillPowerChange)
    {
        // Without an arrow: the card already shows one that points up, in the direction of the flick.
        if (screen!.GetComponentsInChildren<BattleCardComponent>().Any(static card => card.Skill is { CanActivate: true }))
            Explain(BattleLesson.Skill, "光ったカードを上へはじくと、技が出ます。どの隊も一回だけです。");
    }

    private void ExplainSpells()
        => Explain(BattleLesson.Spell, "魔法は、使いたい場所まで引いていって、はなします。", screen!.GetComponentInChildren<BattleSpellComponent>()?.SceneObject);

    private void Explain(BattleLesson lesson, string text, SceneObject? target)
    {
        if (target == null || !Explain(lesson, text))
            return;
        arrow = GUIViewUtils.CreateArrow(target, isSmallArrow: true, Direction4.Down).SceneObject;
        // Keeps the arrow behind windows that the player opens meanwhile.
        GUIViewNGUI.SetSortingOrderAndDepth(arrow, 0);
    }

    /// <returns>False if the player has already seen the lesson.</returns>
    private bool Explain(BattleLesson lesson, string text)
    {
        if (!seenLessons!.TryMarkAsSeen(lesson))
            return false;
        Hide();
        label.Text = text;
        remainingSeconds = DisplaySeconds;
        SceneObject.SetActive(true);
        return true;
    }
}
