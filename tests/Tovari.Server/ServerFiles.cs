using System.Text.Json;

namespace Tovari.Server;

/// <summary>The server's memory: small files, each written whole, so that a kill leaves the old one or the new one.</summary>
/// <param name="folder">Null for a server that forgets all when it ends.</param>
public sealed class ServerFiles(string? folder)
{
    /// <summary>In place of the folder.</summary>
    private readonly Dictionary<string, byte[]> memory = [];

    public void Write<T>(string name, T value)
    {
        var bytes = JsonSerializer.SerializeToUtf8Bytes(value);
        if (folder == null)
        {
            memory[name] = bytes;
            return;
        }
        Directory.CreateDirectory(folder);
        var path = GetPath(name);
        File.WriteAllBytes(path + ".new", bytes);
        File.Move(path + ".new", path, overwrite: true);
    }

    public T? Read<T>(string name) where T : class
    {
        var bytes = folder == null ? memory.GetValueOrDefault(name) : File.Exists(GetPath(name)) ? File.ReadAllBytes(GetPath(name)) : null;
        return bytes == null ? null : JsonSerializer.Deserialize<T>(bytes);
    }

    public void Delete(string name)
    {
        if (folder == null)
            memory.Remove(name);
        else
            File.Delete(GetPath(name));
    }

    public IEnumerable<string> Find(string start)
        => Directory.Exists(folder) ? Directory.GetFiles(folder, start + "*.json").Select(static file => Path.GetFileNameWithoutExtension(file)) : [];

    private string GetPath(string name) => Path.Combine(folder!, name + ".json");
}
