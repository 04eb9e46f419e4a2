using System.Collections.Immutable;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;
using Tovari.Schema.Model;
using Tovari.Schema.Parsing;
using Tovari.Schema.Writing;

namespace Tovari.Schema;

/// <summary>
/// Generates an accessor class or an enumeration for each type in the ".fbs" files of a project. The FlatBuffers schema compiler can use the same
/// files to convert records to JSON.
/// </summary>
[Generator]
public sealed class SchemaGenerator : IIncrementalGenerator
{
    private static readonly DiagnosticDescriptor MistakeDescriptor = new(
        "TVS001", "Mistake in a schema file", "{0}", "Schema", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var files = context.AdditionalTextsProvider
            .Where(file => file.Path.EndsWith(".fbs", StringComparison.OrdinalIgnoreCase))
            .Select(Parse)
            .Collect();
        context.RegisterSourceOutput(files, Generate);
    }

    private static SchemaFile Parse(AdditionalText file, CancellationToken cancellation)
    {
        var text = file.GetText(cancellation) ?? SourceText.From("");
        try
        {
            return new SchemaFile(file.Path, text, SchemaParser.Parse(text.ToString()), null);
        }
        catch (SchemaException mistake)
        {
            var location = SchemaFile.GetLocation(file.Path, text, mistake.Position);
            return new SchemaFile(file.Path, text, [], Diagnostic.Create(MistakeDescriptor, location, mistake.Message));
        }
    }

    private static void Generate(SourceProductionContext context, ImmutableArray<SchemaFile> files)
    {
        var types = new SchemaTypes();
        foreach (var file in files)
        {
            if (file.Mistake != null)
                context.ReportDiagnostic(file.Mistake);
            ForEachDeclaration(context, file, types.Add);
        }

        foreach (var file in files)
        {
            ForEachDeclaration(context, file, declaration =>
            {
                // The second declaration of a name was already reported above.
                if (!types.Contains(declaration))
                    return;
                context.AddSource(declaration.FullName + ".g.cs", SourceText.From(Write(declaration, types), Encoding.UTF8));
            });
        }
    }

    private static string Write(Declaration declaration, SchemaTypes types)
    {
        if (declaration is TableDeclaration table)
            return TableWriter.Write(table, types);
        var type = (EnumDeclaration)declaration;
        types.CheckMembers(type);
        return EnumWriter.Write(type);
    }

    /// <summary>Calls the action for each declaration of a file, even after mistakes, which are reported as compile errors.</summary>
    private static void ForEachDeclaration(SourceProductionContext context, SchemaFile file, Action<Declaration> action)
    {
        foreach (var declaration in file.Declarations)
        {
            try
            {
                action(declaration);
            }
            catch (SchemaException mistake)
            {
                context.ReportDiagnostic(Diagnostic.Create(MistakeDescriptor, file.GetLocation(mistake.Position), mistake.Message));
            }
        }
    }
}
