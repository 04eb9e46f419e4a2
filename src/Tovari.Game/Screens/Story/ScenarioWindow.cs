using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the text of a scene letter by letter, with pauses at punctuation marks.</summary>
public class ScenarioWindow : Component
{
    private const float LettersPerSecond = 34;

    /// <summary>
    /// Makes the following letters invisible. They are part of the text from the beginning, so that words don't jump from line to line.
    /// </summary>
    private const string InvisibleColor = "[00000000]";

    private string text = "";
    private int visibleLength;

    /// <summary>Time until the next letter, in seconds.</summary>
    private float remainingDelay;

    /// <summary>The label with the page's text.</summary>
    public Label? Words { get; set; }

    /// <summary>The label with the speaker's name.</summary>
    public Label? Speaker { get; set; }

    /// <summary>The plate behind the speaker's name; hidden if there is no speaker.</summary>
    public SceneObject? NamePlate { get; set; }

    /// <summary>An object that is visible when all letters of the page are shown.</summary>
    public SceneObject? NextSign { get; set; }

    /// <summary>The skip button, or null in scenes that can't be skipped.</summary>
    public VKUIButtonComponent? SkipButton { get; set; }

    public bool IsTyping => SceneObject.ActiveSelf && visibleLength < text.Length;

    public void Show(ScenarioPage page)
    {
        SceneObject.SetActive(true);
        NamePlate!.SetActive(page.Speaker.Length > 0);
        Speaker!.Text = page.Speaker;
        (text, remainingDelay) = (page.Text, 0);
        SetVisibleLength(0);
    }

    public void ShowAll() => SetVisibleLength(text.Length);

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
        var next = visibleLength;
        for (remainingDelay -= Time.RealDelta; remainingDelay <= 0 && next < text.Length; next++)
            remainingDelay += GetDelayFactor(text[next]) / LettersPerSecond;
        if (next != visibleLength)
            SetVisibleLength(next);
    }

    /// <summary>Returns the pause after a letter, as a multiple of the usual one.</summary>
    private static int GetDelayFactor(char letter) => letter switch
    {
        '。' or '？' or '！' => 7,
        '、' or '…' => 4,
        _ => 1,
    };

    private void SetVisibleLength(int count)
    {
        visibleLength = count;
        Words!.Text = count < text.Length ? text[..count] + InvisibleColor + text[count..] : text;
        NextSign!.SetActive(count == text.Length);
    }
}
