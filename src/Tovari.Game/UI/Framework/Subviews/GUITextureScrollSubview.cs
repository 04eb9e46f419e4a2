/*
 * Builds one page for each row of a CSV file that names a picture. GenerateElements loads the file
 * and the page template, then fills the pages and adds them in row order. Subclasses supply the
 * folder and the file name; the constructor sets the template path, so it is known before pages
 * are built.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>A strip of pictures. The column "FileName" of a CSV file lists them.</summary>
public abstract class GUITextureScrollSubview : GUIScrollSubviewPerPage
{
    protected GUITextureScrollSubview(GUIViewNGUI view, SceneObject? contentObject) : base(view, contentObject)
        => elementTemplatePath = GUITemplatePaths.GUITEXTURE_SCROLL_ITEM;

    public int ContentsCount { get; set; }

    /// <summary>The folder of the CSV file and its pictures.</summary>
    protected abstract string SETTING_DIR { get; }

    protected abstract string SETTING_CSV { get; }

    protected override void GenerateElements()
    {
        var path = SETTING_DIR.TrimEnd('/') + "/";
        var table = Resources2.Load<TextAsset>(path + SETTING_CSV, false)!;
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(elementTemplatePath);
        ContentsCount = 0;
        foreach (var line in new CSVReader(SETTING_CSV, table.Text, false).Lines)
        {
            if (line.GetString("FileName") is not { Length: > 0 } name)
                continue;
            var item = View.AddChild(ContentObject, template);
            var page = item.GetComponent<VKUIDragPanelContentComponent>()!;
            // Counts only rows that have a picture, so the indexes have no gaps: if the second of
            // three rows has an empty FileName, the others get 0 and 1, and ContentsCount ends at
            // 2.
            page.Index = ContentsCount++;
            item.GetComponentInNamedChild<TextureWidget>("SummaryTexture")!.Texture = Resources2.Load<Texture>(path + name, true);
            if (item.GetComponentInNamedChild<Label>("SummaryText") is { } text)
                text.Text = line.GetString("Text");
            AddChild(page);
        }
        // A single page can't be scrolled.
        if (ContentsCount <= 1 && ContentObject!.Transform.Parent?.SceneObject.GetComponent<ScrollView>() is { } scrollView)
            scrollView.Enabled = false;
        Resources2.Release(table);
    }
}
