using System.IO.Hashing;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Tovari;

/// <summary>A local HTTP server that sends content packs and other files. It can simulate errors.</summary>
internal sealed class ContentServer : IDisposable
{
    private readonly HttpListener listener = new();
    private readonly Dictionary<string, byte[]> files = [];
    private readonly List<DLCPackJson> packs = [];

    public ContentServer()
    {
        listener.Prefixes.Add(Address + "/");
        listener.Start();
        _ = RespondAsync();
    }

    public string Address { get; } = $"http://127.0.0.1:{FindFreePort()}";

    /// <summary>The names of the requested files, without folders.</summary>
    public List<string> RequestedFiles { get; } = [];

    /// <summary>Changes the list of packs before it is sent, to simulate transmission errors.</summary>
    public Func<string, string> ModifyList { get; set; } = static list => list;

    public DLCPackJson Add(string url, params (string Name, string Text)[] assets)
    {
        var memory = new MemoryStream();
        AssetPackWriter.Write(memory, assets.Select(static asset => ("assets/dlc/" + asset.Name, Encoding.UTF8.GetBytes(asset.Text))));
        return Add(url, memory.ToArray());
    }

    public DLCPackJson Add(string url, byte[] bytes)
    {
        var pack = new DLCPackJson { url = url, crc = Crc32.HashToUInt32(bytes), size = (uint)bytes.Length, hash = $"{bytes.Length:x32}" };
        packs.RemoveAll(former => former.url == url);
        packs.Add(pack);
        files[Path.GetFileName(url)] = bytes;
        return pack;
    }

    /// <summary>The server sends no responses before this task has ended.</summary>
    public Task ResponseDelay { get; set; } = Task.CompletedTask;

    /// <summary>Removes the file of a pack, but not its entry in the list.</summary>
    public void RemoveFile(string url) => files.Remove(Path.GetFileName(url));

    public void Dispose() => listener.Close();

    private async Task RespondAsync()
    {
        while (listener.IsListening)
        {
            var context = await listener.GetContextAsync();
            var name = context.Request.Url!.Segments[^1];
            lock (RequestedFiles)
                RequestedFiles.Add(name);
            await ResponseDelay;
            var bytes = name == "list.txt" ? SerializePackList() : files.GetValueOrDefault(name);
            context.Response.StatusCode = bytes == null ? 404 : 200;
            context.Response.Close(bytes ?? [], willBlock: false);
        }
    }

    private byte[] SerializePackList() => Encoding.UTF8.GetBytes(ModifyList(Encoding.UTF8.GetString(DLCDataJson.SerializePackList(packs))));

    private static int FindFreePort()
    {
        using var finder = new TcpListener(IPAddress.Loopback, 0);
        finder.Start();
        return ((IPEndPoint)finder.LocalEndpoint).Port;
    }
}
