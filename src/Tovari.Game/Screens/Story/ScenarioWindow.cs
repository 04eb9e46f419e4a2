using Tovari.Engine;

namespace Tovari;

/// <summary>The paper with the words of a scene. They appear letter by letter, with a breath at every 、 and 。</summary>
public class ScenarioWindow : Component
{
    private const float LettersPerSecond = 34;

    /// <summary>Letters that aren't there yet have their place already, or words would jump from line to line.</summary>
    private const string Unseen = "[00000000]";

    private string text = "";
    private int shown;

    /// <summary>Seconds until the next letter.</summary>
    private float rest;

    public Label? Words { get; set; }

    public Label? Speaker { get; set; }

    /// <summary>Behind the name; gone where nobody speaks.</summary>
    public SceneObject? NamePlate { get; set; }

    /// <summary>Shows that the page is whole.</summary>
    public SceneObject? NextSign { get; set; }

    /// <summary>None in scenes that have to be seen.</summary>
    public VKUIButtonComponent? SkipButton { get; set; }

    public bool IsTyping => SceneObject.ActiveSelf && shown < text.Length;

    public void Show(ScenarioPage page)
    {
        SceneObject.SetActive(true);
        NamePlate!.SetActive(page.Speaker.Length > 0);
        Speaker!.Text = page.Speaker;
        (text, rest) = (page.Text, 0);
        Write(0);
    }

    public void ShowAll() => Write(text.Length);

    public void Hide() => SceneObject.SetActive(false);

    public void RemoveSkipButton()
    {
        if (SkipButton.Exists())
            Scene.Destroy(SkipButton.SceneObject);
        SkipButton = null;
    }

    protected override void OnUpdate()
    {
        if (!IsTyping)
            return;
        var next = shown;
        for (rest -= Time.UnscaledDelta; rest <= 0 && next < text.Length; next++)
            rest += GetPause(text[next]) / LettersPerSecond;
        if (next != shown)
            Write(next);
    }

    private static int GetPause(char letter) => letter switch
    {
        '。' or '？' or '！' => 7,
        '、' or '…' => 4,
        _ => 1,
    };

    private void Write(int count)
    {
        shown = count;
        Words!.Text = count < text.Length ? text[..count] + Unseen + text[count..] : text;
        NextSign!.SetActive(count == text.Length);
    }
}
