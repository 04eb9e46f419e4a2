/*
 * Starts the game's content loading against a local ContentServer and checks what is downloaded,
 * cached, loaded or reported as an error. A test registers packs on the server and calls Start,
 * which builds a new DLCComponent and steps the scene until loading is done or a dialog appears.
 * The cache survives between calls of Start, so a second call behaves like the next launch of the
 * game. The constructor empties the cache and points the settings to the server.
 */
using System.Text;
using ExtraMaster;

namespace Tovari;

/// <summary>Tests how the game's content is downloaded and loaded.</summary>
[Collection("Shared state")]
public sealed class ContentPackTests : UITest, IDisposable
{
    private readonly ContentServer server = new();
    /// <summary>
    /// The function is static and some tests replace it, so Dispose puts this one back.
    /// </summary>
    private readonly Func<long> previousGetFreeDiskSpace = ApplicationUtils.GetFreeDiskSpace;

    public ContentPackTests()
    {
        ContentPackCache.Clear();
        ServerInfo.Settings.StaticServer = server.Address;
        GameEnvironment.GetVokSettings().EnableDLC = true;
    }

    /// <summary>
    /// Implemented explicitly so that disposal through the interface ends here. The inner call
    /// reaches the inherited method and doesn't recurse.
    /// </summary>
    void IDisposable.Dispose()
    {
        Dispose();
        server.Dispose();
        ApplicationUtils.GetFreeDiskSpace = previousGetFreeDiskSpace;
    }

    [Fact]
    public void Downloaded_content_replaces_the_content_of_the_installation()
    {
        server.Add("first", ("ui/texts/greeting.txt", "new"), ("ui/texts/long.txt.bytes", "longer"), ("ui/texts/menu_4by3.prefab", ""));
        // Caches the first pack, so that it is opened before the second one. Two new packs would have no defined order.
        Assert.Equal("", Start());
        server.Add("second", ("ui/texts/greeting.txt", "late"), ("localdata/summary/summarysetting.csv", "wrong"));
        Assert.Equal("", Start());

        // The pack opened first wins over the later one, and lower-case names in a pack are found
        // by mixed-case paths. The ending ".bytes" isn't part of the requested name either.
        Assert.Equal("new", Read("UI/Texts/Greeting.txt"));
        Assert.Equal("longer", Read("UI/Texts/Long.txt"));
        // The second pack contains a summary file with the text "wrong", which must not replace
        // the installed one.
        Assert.StartsWith("Image", Read(GameEnvironment.SUMMARY_PATH));
        Assert.True(Masters.IsLoaded);
        Assert.Equal((true, false), (Resources2.CheckExtensionPrefab("UI/Texts/Menu_4by3"), Resources2.CheckExtensionPrefab("UI/Texts/Menu_16by9")));

        var request = Resources2.LoadAsync<TextAsset>("UI/Texts/Greeting.txt", allowNull: false);
        Step(0.1f);
        Assert.Equal("new", ((TextAsset)request.Asset!).Text);
    }

    [Fact]
    public void Only_changed_or_damaged_packs_are_downloaded_again()
    {
        foreach (var name in (string[])["a", "b", "c", "d"])
            server.Add(name, ($"{name}/text.txt", "1"));
        // The tuple is evaluated from left to right, so the requests are read after the start that
        // caused them.
        Assert.Equal(("", "a b c d list.txt"), (Start(), GetAndClearRequests()));
        Assert.Equal(("", "list.txt"), (Start(), GetAndClearRequests()));

        // Adding the same url again replaces the list entry, and the new content changes its size
        // and checksum. Afterwards there are still 4 cached files, so the old version of "b" is
        // gone.
        server.Add("b", ("b/text.txt", "22"));
        Assert.Equal(("", "b list.txt", "22"), (Start(), GetAndClearRequests(), Read("B/Text.txt")));
        Assert.Equal(4, CountCachedPacks());

        // Damages a cached file without changing its length.
        var damagedFile = Directory.GetFiles(CacheFolder)[0];
        File.WriteAllBytes(damagedFile, new byte[new FileInfo(damagedFile).Length]);
        Assert.Contains("通信環境が不安定です", Start());
        // Discards the requests of the failed start. The next one must then ask for exactly two
        // files: the list and the one pack that was damaged.
        GetAndClearRequests();
        Assert.Equal("", Start());
        Assert.Equal(2, GetAndClearRequests().Split(' ').Length);
    }

    /// <summary>
    /// Each name must match a case of the switch in the test below. A name without a case would
    /// leave the pack intact, and the test would fail because no error is shown.
    /// </summary>
    public static TheoryData<string, string> Faults => new()
    {
        { "unprotected connection", "通信が保護されていません" },
        { "missing list", "通信環境が不安定です" },
        { "list with a wrong checksum", "失敗しました。\n時間をおいて" },
        { "incomplete list", "失敗しました。\n時間をおいて" },
        { "packs larger than the cache", "失敗しました。\n時間をおいて" },
        { "missing pack", "通信環境が不安定です" },
        { "damaged pack", "通信環境が不安定です" },
        { "pack longer than listed", "通信環境が不安定です" },
        { "pack shorter than listed", "通信環境が不安定です" },
        { "file that isn't a pack", "失敗しました。\n時間をおいて" },
        { "full disk", "空き容量が不足しています" },
        { "disk that fills up during the download", "空き容量が不足しています" },
    };

    [Theory]
    [MemberData(nameof(Faults))]
    public void Failed_download_shows_an_error_and_leaves_no_files(string fault, string message)
    {
        // The server keeps the file under its last path part, "pack". The returned object is also
        // the entry in the server's list, so changing its size or checksum below alters the list
        // but not the file.
        var pack = server.Add("../../pack", ("a/text.txt", "text"));
        switch (fault)
        {
            case "unprotected connection":
                ServerInfo.Settings.StaticServer = "http://content.example";
                break;
            case "missing list":
                // The question mark turns whatever is appended into a query, so the last path part
                // isn't "list.txt" and the server answers 404.
                ServerInfo.Settings.StaticServer += "/nowhere/?";
                break;
            case "list with a wrong checksum":
                // Puts a 1 before each size. The list can still be parsed, so only the checksum
                // reveals the change.
                server.ModifyList = static list => list.Replace("\"size\":", "\"size\":1");
                break;
            case "incomplete list":
                server.ModifyList = static list => list[..^20];
                break;
            case "packs larger than the cache":
                pack.size = uint.MaxValue;
                break;
            case "missing pack":
                server.RemoveFile("../../pack");
                break;
            case "damaged pack":
                pack.crc++;
                break;
            case "pack longer than listed":
                pack.size--;
                break;
            case "pack shorter than listed":
                pack.size++;
                break;
            case "file that isn't a pack":
                server.Add("../../pack", Encoding.UTF8.GetBytes("<html>"));
                break;
            case "full disk":
                // Free space of exactly the pack size must not be enough.
                ApplicationUtils.GetFreeDiskSpace = () => pack.size;
                break;
            case "disk that fills up during the download":
                // The wrong checksum makes the download fail. The first check of the disk finds
                // plenty of space and the second finds none, so the message must name the disk and
                // not the connection. A third check would throw, because the queue is empty.
                pack.crc++;
                var free = new Queue<long>([long.MaxValue, 0]);
                ApplicationUtils.GetFreeDiskSpace = free.Dequeue;
                break;
        }
        Assert.Contains(message, Start());
        Assert.Equal(0, CountCachedPacks());
        Assert.Null(Resources2.Load<TextAsset>("A/Text.txt", allowNull: true));
    }

    [Fact]
    public void Pack_that_fails_immediately_prevents_the_other_downloads()
    {
        server.Add("a", ("a/text.txt", "1"));
        server.Add("b", ("b/text.txt", "1"));
        var checkCount = 0;
        ApplicationUtils.GetFreeDiskSpace = () =>
        {
            checkCount++;
            return long.MaxValue;
        };
        // A file in place of the cache folder makes all writes to the cache fail.
        File.WriteAllText(CacheFolder, "");
        var message = Start();
        // Deleted before the assertions, so that a failing one can't leave the file in the way of
        // later tests.
        File.Delete(CacheFolder);

        Assert.Contains("通信環境が不安定です", message);
        // The free space was checked once for all packs, and once for the pack that failed.
        Assert.Equal(2, checkCount);
    }

    [Fact]
    public void Disposed_request_does_not_return_a_pack_that_opens_later()
    {
        var pack = server.Add("a", ("a/text.txt", "1"));
        Assert.Equal("", Start());
        var request = new PackRequest("", pack, isCached: true);
        // Disposing before sending makes sure that the pack can only open afterwards. The start
        // above has cached it, so no download is needed.
        request.Dispose();
        request.Send();
        Polling.WaitUntil(() => request.IsDone, "The request didn't end");
        Assert.Null(request.DetachPack());
    }

    [Fact]
    public void Extra_masters_are_loaded_even_if_the_other_masters_are_already_loaded()
    {
        DLCComponent.LoadMaster();
        // Marks only the extra masters as outdated, so the second call must not stop early because
        // the others are loaded.
        ExtraMapElementMasters.Instance.RequireReload();
        DLCComponent.LoadMaster();
        Assert.True(ExtraMapElementMasters.Instance.IsLoaded);
    }

    /// <summary>
    /// Only the folder of the path is used, so an empty pack description will do.
    /// </summary>
    private static string CacheFolder => Path.GetDirectoryName(ContentPackCache.GetFilePath(new DLCPackJson()))!;

    /// <summary>
    /// The folder doesn't exist until something is cached, and listing a missing folder would
    /// throw.
    /// </summary>
    private static int CountCachedPacks() => Directory.Exists(CacheFolder) ? Directory.GetFiles(CacheFolder).Length : 0;

    private static string Read(string path) => Resources2.Load<TextAsset>(path, allowNull: false)!.Text;

    private string GetAndClearRequests()
    {
        // The server adds names under the same lock while it responds. Sorting makes the result
        // independent of the order in which downloads arrive.
        lock (server.RequestedFiles)
        {
            var asked = string.Join(' ', server.RequestedFiles.Order());
            server.RequestedFiles.Clear();
            return asked;
        }
    }

    /// <summary>Downloads and loads the content as at the start of the game. Returns the error message, or "" on success.</summary>
    private string Start()
    {
        // A dialog left from a failed start would end the wait below at once and return the old
        // message.
        BuiltInDialog.Close();
        Scene.DestroyNow(DialogManager.Instance.SceneObject);
        if (GameEnvironment.GetDLCComponent() is { } previousContent)
            Scene.DestroyNow(previousContent.SceneObject);
        var sessionObject = new SceneObject("Session") { Tag = "GameLogic" };
        sessionObject.AddComponent<RoutineLauncher>();
        sessionObject.AddComponent<IdleSession>();
        var content = sessionObject.AddComponent<DLCComponent>();
        content.StartDLC();
        var progress = 0f;
        WaitUntil(() =>
        {
            // The progress must not visibly decrease, and is 1 exactly when all packs and resources are loaded.
            var next = LoadingProgressHelper.GetProgressWithDLC(null, includingField: false, out _);
            Assert.InRange(next, progress - 0.001f, 1);
            Assert.Equal(content.IsDoneLoadingResources && content.IsDLCProcessingDone && content.DoneInitializing, next == 1);
            progress = next;
            // A failed start never becomes fully done, so the error dialog must end the wait too.
            return content.IsFullyDone || BuiltInDialog.IsShown;
        });
        return BuiltInDialog.IsShown ? Scene.Find("Message")!.GetComponent<Label>()!.Text! : "";
    }
}
