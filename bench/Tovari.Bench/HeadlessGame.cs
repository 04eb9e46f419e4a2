using Tovari.Engine;

namespace Tovari.Bench;

/// <summary>The whole game without a window, with the data of a new player.</summary>
public sealed class HeadlessGame : IDisposable
{
    /// <summary>
    /// A temporary folder, to protect the player's own files. All games of a process share it, because the data folder can't change after its first
    /// use.
    /// </summary>
    private static readonly DirectoryInfo DataFolder = Directory.CreateTempSubdirectory("tovari-bench");

    static HeadlessGame()
    {
        Environment.SetEnvironmentVariable(Storage.DataFolderVariable, DataFolder.FullName);
        AppDomain.CurrentDomain.ProcessExit += static (_, _) => DataFolder.Delete(recursive: true);
    }

    public HeadlessGame()
    {
        FileUtils.DeleteFilesWithWildcard("*.dat");
        World = new World();
        TemplateNames.Register();
        World.Module<AssetStore>().AddPacksFromFolder(Path.Combine(AppContext.BaseDirectory, "content"));
        GameEnvironment.GetVokSettings().IsSkipTutorial = true;
        UIUtils.LoadUIStrings();
        Resources2.LoadAndInstantiatePrefab(GUITemplatePaths.MAIN_SCENE_UI);
        GUIViewNGUI.UITargetObject = GameEnvironment.GetUITarget();
        Logic = Resources2.InstantiateFromLocal("LocalData/FieldElements/Prefabs/GameLogic").GetComponent<GameLogicComponent>()!;
        Resources2.InstantiateFromLocal("LocalData/FieldElements/Prefabs/Swipe and Pinch");
        Resources2.InstantiateFromLocal("LocalData/FieldElements/Prefabs/EffectCreater");
        GameLogicComponent.IsSceneBuilt = true;
        WaitFor(() => Logic.IsFinishedBuildMainUI && !Loader.IsLoading);
    }

    public World World { get; }

    public GameLogicComponent Logic { get; }

    public void Dispose() => World.Dispose();

    public void Step(float seconds)
    {
        for (var left = seconds; left > 0; left -= 0.02f)
            World.Step(0.02f);
    }

    public void WaitFor(Func<bool> isReady)
    {
        while (!isReady())
        {
            World.Step(0.05f);
            // Gives the background threads that read files time to finish.
            Thread.Sleep(1);
        }
    }
}
