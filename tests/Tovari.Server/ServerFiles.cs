using System.Text.Json;

namespace Tovari.Server;

/// <summary>
/// The server's memory: small files. What changes between two calls of <see cref="Commit"/> changes together, so that a kill never
/// leaves a present in two places, or in none.
/// </summary>
public sealed class ServerFiles
{
    private const string Journal = "journal";

    private readonly string? folder;

    /// <summary>Without a folder everything stays here. Null for what is deleted.</summary>
    private readonly Dictionary<string, byte[]?> changes = [];

    /// <param name="folder">Null for a server that forgets all when it ends.</param>
    public ServerFiles(string? folder)
    {
        this.folder = folder;
        if (folder == null || !File.Exists(GetPath(Journal)))
            return;
        changes = JsonSerializer.Deserialize<Dictionary<string, byte[]?>>(File.ReadAllBytes(GetPath(Journal)))!;
        Apply();
    }

    public void Write<T>(string name, T value) => changes[name] = JsonSerializer.SerializeToUtf8Bytes(value);

    public T? Read<T>(string name) where T : class
    {
        if (!changes.TryGetValue(name, out var bytes) && folder != null && File.Exists(GetPath(name)))
            bytes = File.ReadAllBytes(GetPath(name));
        return bytes == null ? null : JsonSerializer.Deserialize<T>(bytes);
    }

    public void Delete(string name) => changes[name] = null;

    public IEnumerable<string> Find(string start)
        => Directory.Exists(folder) ? Directory.GetFiles(folder, start + "*.json").Select(static file => Path.GetFileNameWithoutExtension(file)) : [];

    public void Commit()
    {
        if (folder == null || changes.Count == 0)
            return;
        Directory.CreateDirectory(folder);
        if (changes.Count > 1)
            Replace(Journal, JsonSerializer.SerializeToUtf8Bytes(changes));
        Apply();
    }

    /// <summary>Whoever is killed in the middle of it begins here again.</summary>
    private void Apply()
    {
        foreach (var (name, bytes) in changes)
        {
            if (bytes == null)
                File.Delete(GetPath(name));
            else
                Replace(name, bytes);
        }
        File.Delete(GetPath(Journal));
        changes.Clear();
    }

    private void Replace(string name, byte[] bytes)
    {
        var path = GetPath(name);
        File.WriteAllBytes(path + ".new", bytes);
        File.Move(path + ".new", path, overwrite: true);
    }

    private string GetPath(string name) => Path.Combine(folder!, name + ".json");
}
