using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Names what a battle shows, each thing when the player meets it for the first time: one sentence, and an arrow where nothing
/// else points there. The battle goes on meanwhile.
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

    /// <param name="screen">Holds the cards and the gauges.</param>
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

    /// <summary>Something more important takes the place.</summary>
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
        // Such a card has an arrow of its own, up to where it is flicked. One that points down at it would say the contrary.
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
        // Behind the windows that the player opens meanwhile.
        GUIViewNGUI.SetSortingOrderAndDepth(arrow, 0);
    }

    /// <returns>False for what the player knows.</returns>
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
