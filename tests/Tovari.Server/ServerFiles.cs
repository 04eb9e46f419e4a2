using System.Text.Json;

namespace Tovari.Server;

/// <summary>
/// Stores the server's data in small files. <see cref="Commit"/> writes all changes as one transaction: a present that moves from one file
/// to another is neither lost nor duplicated if the server is killed.
/// </summary>
public sealed class ServerFiles
{
    private const string JournalName = "journal";

    private readonly string? folder;

    /// <summary>Changes since the last commit, by file name; null for a deleted file. Without a folder, all data stays here.</summary>
    private readonly Dictionary<string, byte[]?> changes = [];

    /// <param name="folder">Null to keep the data only in memory.</param>
    public ServerFiles(string? folder)
    {
        this.folder = folder;
        if (folder == null || !File.Exists(GetPath(JournalName)))
            return;
        changes = JsonSerializer.Deserialize<Dictionary<string, byte[]?>>(File.ReadAllBytes(GetPath(JournalName)))!;
        WriteChanges();
    }

    public void Write<T>(string name, T value) => changes[name] = JsonSerializer.SerializeToUtf8Bytes(value);

    public T? Read<T>(string name) where T : class
    {
        if (!changes.TryGetValue(name, out var bytes) && folder != null && File.Exists(GetPath(name)))
            bytes = File.ReadAllBytes(GetPath(name));
        return bytes == null ? null : JsonSerializer.Deserialize<T>(bytes);
    }

    public void Delete(string name) => changes[name] = null;

    /// <summary>Returns the names of the files on the disk that begin with the prefix. Ignores uncommitted changes.</summary>
    public IEnumerable<string> Find(string prefix)
        => Directory.Exists(folder) ? Directory.GetFiles(folder, prefix + "*.json").Select(static file => Path.GetFileNameWithoutExtension(file)) : [];

    public void Commit()
    {
        if (folder == null || changes.Count == 0)
            return;
        Directory.CreateDirectory(folder);
        if (changes.Count > 1)
            Replace(JournalName, JsonSerializer.SerializeToUtf8Bytes(changes));
        WriteChanges();
    }

    /// <summary>
    /// Writes the changes. If the server is killed meanwhile, its next start repeats them from the journal. A single change needs no journal, because
    /// a file is either replaced or not.
    /// </summary>
    private void WriteChanges()
    {
        foreach (var (name, bytes) in changes)
        {
            if (bytes == null)
                File.Delete(GetPath(name));
            else
                Replace(name, bytes);
        }
        File.Delete(GetPath(JournalName));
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
