using System.Security.Cryptography;
using System.Text;

namespace Tovari.Content;

/// <summary>Results of earlier builds, one file for each job.</summary>
internal sealed class JobCache(string folder)
{
    private const int Version = 1;

    /// <summary>The file with a stored result, the stamp of the code and the sources, and the position of the assets in the file.</summary>
    public sealed record Result(string File, string Stamp, long Start)
    {
        public IEnumerable<(string Name, byte[] Bytes)> ReadAssets()
        {
            using var reader = new BinaryReader(System.IO.File.OpenRead(File));
            reader.BaseStream.Position = Start;
            for (var remaining = reader.ReadInt32(); remaining > 0; remaining--)
                yield return (reader.ReadString(), reader.ReadBytes(reader.ReadInt32()));
        }
    }

    /// <summary>Returns the stored result of a job; null if there is none, or if anything that it depends on has changed.</summary>
    public Result? Find(ContentJob job, string stamp, IReadOnlyDictionary<string, ContentFile> files)
    {
        var file = GetResultPath(job);
        if (!File.Exists(file))
            return null;
        using var reader = new BinaryReader(File.OpenRead(file));
        if (reader.ReadInt32() != Version || reader.ReadString() != stamp)
            return null;
        for (var remaining = reader.ReadInt32(); remaining > 0; remaining--)
        {
            var (path, storedStamp) = (reader.ReadString(), reader.ReadString());
            if (files.GetValueOrDefault(path)?.Stamp != storedStamp)
                return null;
        }
        return new Result(file, stamp, reader.BaseStream.Position);
    }

    public Result Store(ContentJob job, string stamp, ContentOutput output)
    {
        Directory.CreateDirectory(folder);
        var file = GetResultPath(job);
        var temporary = file + ".new";
        long start;
        using (var writer = new BinaryWriter(File.Create(temporary)))
        {
            writer.Write(Version);
            writer.Write(stamp);
            writer.Write(output.Dependencies.Count);
            foreach (var dependency in output.Dependencies)
            {
                writer.Write(dependency.Path);
                writer.Write(dependency.Stamp);
            }
            start = writer.BaseStream.Position;
            writer.Write(output.Assets.Count);
            foreach (var (name, bytes) in output.Assets)
            {
                writer.Write(name);
                writer.Write(bytes.Length);
                writer.Write(bytes);
            }
        }
        // Renamed when complete, because a build can be interrupted at any time.
        File.Move(temporary, file, overwrite: true);
        return new Result(file, stamp, start);
    }

    /// <summary>Deletes all results except the given ones, because the jobs of the others no longer exist.</summary>
    public void DeleteOtherResults(IEnumerable<Result> results)
    {
        foreach (var old in Directory.GetFiles(folder, "*.job").Except(results.Select(r => r.File)))
            File.Delete(old);
    }

    private string GetResultPath(ContentJob job)
        => Path.Combine(folder, Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(job.Names[0])), 0, 10) + ".job");
}
