using System.Diagnostics;
using System.Text;

namespace Tovari.Tests;

/// <summary>
/// Runs the installed FlatBuffers schema compiler with the game's own schema files, as a second reader and writer of records that
/// shares no code with the game.
/// </summary>
internal static class SchemaCompiler
{
    private static readonly string SchemaFolder = Path.Combine(AppContext.BaseDirectory, "fbs");

    public static string ToJson(Type table, byte[] record) => Encoding.UTF8.GetString(
        Convert(table, record, "record.bin", "record.json", schema => ["--json", "--strict-json", "--raw-binary", schema, "--"]));

    public static byte[] ToRecord(Type table, string json) =>
        Convert(table, Encoding.UTF8.GetBytes(json), "record.json", "record.bin", schema => ["--binary", schema]);

    private static byte[] Convert(Type table, byte[] input, string from, string to, Func<string, string[]> arguments)
    {
        var folder = Directory.CreateTempSubdirectory("schema").FullName;
        try
        {
            var schema = Path.Combine(folder, "root.fbs");
            File.WriteAllText(schema, CreateSchemaWithRoot(table));
            File.WriteAllBytes(Path.Combine(folder, from), input);
            Run(["--no-warnings", "-I", SchemaFolder, "-o", folder, .. arguments(schema), Path.Combine(folder, from)]);
            return File.ReadAllBytes(Path.Combine(folder, to));
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    /// <summary>
    /// Returns a schema that includes all schema files and has the table as its root, because the compiler only converts records of the root table.
    /// </summary>
    private static string CreateSchemaWithRoot(Type table)
    {
        var schema = new StringBuilder();
        foreach (var file in Directory.GetFiles(SchemaFolder, "*.fbs", SearchOption.AllDirectories).Order())
            schema.AppendLine($"include \"{Path.GetRelativePath(SchemaFolder, file)}\";");
        schema.AppendLine($"root_type {table.FullName};");
        if (table.GetMethod("GetIdentifier")?.Invoke(null, null) is string identifier)
            schema.AppendLine($"file_identifier \"{identifier}\";");
        return schema.ToString();
    }

    private static void Run(string[] arguments)
    {
        var start = new ProcessStartInfo("flatc", arguments) { RedirectStandardOutput = true, RedirectStandardError = true };
        using var process = Process.Start(start)!;
        var output = process.StandardOutput.ReadToEndAsync();
        var errors = process.StandardError.ReadToEnd();
        process.WaitForExit();
        Assert.True(process.ExitCode == 0, $"flatc failed with exit code {process.ExitCode}: {output.Result}{errors}");
    }
}
