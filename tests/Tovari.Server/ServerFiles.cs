using System.Text.Json;

namespace Tovari.Server;

/// <summary>The server's memory: small files, each written whole, so that a kill leaves the old one or the new one.</summary>
/// <param name="folder">Null for a server that forgets all when it ends.</param>
public sealed class ServerFiles(string? folder)
{
    public void Write<T>(string name, T value)
    {
        if (folder == null)
            return;
        Directory.CreateDirectory(folder);
        var path = GetPath(name);
        File.WriteAllBytes(path + ".new", JsonSerializer.SerializeToUtf8Bytes(value));
        File.Move(path + ".new", path, overwrite: true);
    }

    public T? Read<T>(string name) where T : class
        => folder != null && File.Exists(GetPath(name)) ? JsonSerializer.Deserialize<T>(File.ReadAllBytes(GetPath(name))) : null;

    public IEnumerable<string> Find(string start)
        => Directory.Exists(folder) ? Directory.GetFiles(folder, start + "*.json").Select(static file => Path.GetFileNameWithoutExtension(file)) : [];

    private string GetPath(string name) => Path.Combine(folder!, name + ".json");
}
