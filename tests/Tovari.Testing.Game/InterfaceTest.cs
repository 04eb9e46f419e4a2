namespace Tovari;

/// <summary>The game's interface without a window: its real content, and frames by hand.</summary>
public abstract class InterfaceTest : IDisposable
{
    protected InterfaceTest()
    {
        Hand = new Hand(World, World.Step);
        SceneNames.Define();
        Assets.OpenFolder(Path.Combine(AppContext.BaseDirectory, "content"));
        UIUtils.LoadUIStrings();
        new SceneObject("Updates").AddComponent<MonoBehaviourManager>();
        Resources2.LoadAndInstantiatePrefab(GUITemplatePaths.MAIN_SCENE_UI);
        GUIViewNGUI.UITargetObject = GameEnvironment.GetUITarget();
        Step(0.1f);
    }

    /// <summary>A busy machine must not need more frames than another.</summary>
    protected World World { get; } = new() { Clock = { IsSteady = true } };

    protected Hand Hand { get; }

    protected AssetStore Assets => World.Module<AssetStore>();

    public void Dispose()
    {
        World.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Adds a template to the content. It can use the parts of all screens.</summary>
    protected void AddTemplate(string path, string xml)
    {
        var parts = Path.Combine(AppContext.BaseDirectory, "Parts", "Interface.parts.xml");
        var sources = new TemplateSources();
        sources.AddParts(SourceReader.Read(parts, File.ReadAllText(parts)));
        var memory = new MemoryStream();
        AssetPackWriter.Write(memory, [(path + ".prefab", SourceFormat.ToBytes(TemplateExpander.Expand(SourceReader.Read(path, xml), sources)))]);
        Assets.Open(AssetPack.Open(path, memory.ToArray()));
    }

    protected void Step(float seconds)
    {
        for (var left = seconds; left > 0; left -= 0.05f)
            World.Step(0.05f);
    }

    /// <summary>Presses a button of the newest view of that kind.</summary>
    protected static void Click<TView>(string button) where TView : GUIView
        => GUIView.CreatedViews.OfType<TView>().Last().RootObject!.FindInChildren(button)!.GetComponent<VKUIButtonComponent>()!.Click();

    /// <summary>What the newest message box says; null while there is none.</summary>
    protected static string? Message
        => GUIView.CreatedViews.OfType<MessageBoxUIView>().LastOrDefault()?.RootObject!.FindInChildren("MessageDialogLabel")!.GetComponent<Label>()!.Text;

    /// <summary>What a label of that name says on the screen.</summary>
    protected static string? Text(string label) => Scene.Find(label)!.GetComponent<Label>()!.Text;

    protected void WaitUntil(Func<bool> condition)
    {
        for (var seconds = 0f; !condition();)
        {
            Assert.True(seconds < 500, "It takes too long");
            // A download gives up by the game's clock, which mustn't run away from whoever answers it.
            var frame = WWWWrapper.WWWWrapperSet.Count == 0 ? 0.05f : 0.001f;
            World.Step(frame);
            seconds += frame;
            // The masters are read beside the frames, on a busy machine slowly.
            Patience.Await(static () => !ThreadUtils.AreAtWork, "What runs beside the frames never ends");
            // So are pictures and sounds.
            Thread.Sleep(1);
        }
    }
}
