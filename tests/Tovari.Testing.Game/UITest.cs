namespace Tovari;

/// <summary>A test of the game's UI with its real content, but without a window. The test runs the frames itself.</summary>
public abstract class UITest : IDisposable
{
    protected UITest()
    {
        Input = new InputSimulator(World, World.Step);
        TemplateNames.Register();
        Assets.AddPacksFromFolder(Path.Combine(AppContext.BaseDirectory, "content"));
        UIUtils.LoadUIStrings();
        new SceneObject("Updates").AddComponent<MonoBehaviourManager>();
        Resources2.LoadAndInstantiatePrefab(GUITemplatePaths.MAIN_SCENE_UI);
        GUIViewNGUI.UITargetObject = GameEnvironment.GetUITarget();
        Step(0.1f);
    }

    /// <summary>The clock is deterministic, so that tests don't depend on the speed of the machine.</summary>
    protected World World { get; } = new() { Clock = { IsDeterministic = true } };

    protected InputSimulator Input { get; }

    protected AssetStore Assets => World.Module<AssetStore>();

    public void Dispose()
    {
        World.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Adds a template to the content. The template can use the parts that all screens share.</summary>
    protected void AddTemplate(string path, string xml)
    {
        var parts = Path.Combine(AppContext.BaseDirectory, "Parts", "Interface.parts.xml");
        var sources = new TemplateSources();
        sources.AddParts(SourceReader.Read(parts, File.ReadAllText(parts)));
        var memory = new MemoryStream();
        AssetPackWriter.Write(memory, [(path + ".prefab", SourceSerializer.ToBytes(TemplateExpander.Expand(SourceReader.Read(path, xml), sources)))]);
        Assets.AddPack(AssetPack.Open(path, memory.ToArray()));
    }

    /// <summary>Returns the paths of all UI templates, without file extension.</summary>
    protected static List<string> GetTemplatePaths() => [.. Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "content"), "*.pack").SelectMany(static file =>
    {
        using var pack = AssetPack.Open(file);
        return pack.Names.Where(static name => name.Contains("UI/Prefabs/") && name.EndsWith(".prefab")).Select(static name => Path.ChangeExtension(name, null)).ToList();
    })];

    protected void Step(float seconds)
    {
        for (var left = seconds; left > 0; left -= 0.05f)
            World.Step(0.05f);
    }

    /// <summary>Clicks a button of the newest view of this type.</summary>
    protected static void Click<TView>(string button) where TView : GUIView
        => GUIView.CreatedViews.OfType<TView>().Last().RootObject!.FindInChildren(button)!.GetComponent<VKUIButtonComponent>()!.Click();

    /// <summary>The text of the newest message box; null if there is none.</summary>
    protected static string? Message
        => GUIView.CreatedViews.OfType<MessageBoxUIView>().LastOrDefault()?.RootObject!.FindInChildren("MessageDialogLabel")!.GetComponent<Label>()!.Text;

    protected static string? GetText(string label) => Scene.Find(label)!.GetComponent<Label>()!.Text;

    protected void WaitUntil(Func<bool> condition)
    {
        for (var seconds = 0f; !condition();)
        {
            Assert.True(seconds < 500, "The condition wasn't met within 500 seconds of game time");
            // Short frames during a download: its timeout uses the game's clock and must not expire before the server responds.
            var frame = WWWWrapper.WWWWrapperSet.Count == 0 ? 0.05f : 0.001f;
            World.Step(frame);
            seconds += frame;
            // The tables of game data are read on a background thread, which can take long on a busy machine.
            Polling.WaitUntil(static () => !ThreadUtils.AnyThreadIsRunning, "The background threads don't finish");
            // Gives time to the threads that load textures and sounds.
            Thread.Sleep(1);
        }
    }
}
