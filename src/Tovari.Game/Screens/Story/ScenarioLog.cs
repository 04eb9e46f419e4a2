using System.Text;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows all texts of the scene so far, with the names of the speakers.</summary>
public class ScenarioLog : Component
{
    private const string NameColor = "[a0522d]";

    private readonly StringBuilder pages = new();

    public SceneObject? Panel { get; set; }

    /// <summary>The label with the text of all pages so far.</summary>
    public Label? Pages { get; set; }

    public ScrollView? List { get; set; }

    public VKUIButtonComponent? CloseButton { get; set; }

    public bool IsOpen => Panel!.ActiveSelf;

    public void Add(ScenarioPage page)
    {
        if (pages.Length > 0)
            pages.Append("\n\n");
        if (page.Speaker.Length > 0)
            pages.Append(NameColor).Append(page.Speaker).Append("[-]\n");
        pages.Append(page.Text);
    }

    public void Clear() => pages.Clear();

    public void Open()
    {
        Panel!.SetActive(true);
        Pages!.Text = pages.Length > 0 ? pages.ToString() : "まだ会話はありません。";
        // Scrolls to the latest page.
        List!.Position = 1;
    }

    public void Close() => Panel!.SetActive(false);
}
