using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Tovari.Schema.Model;

/// <summary>What one schema file declares, or the mistake that ended its reading.</summary>
internal sealed record SchemaFile(string Path, SourceText Text, List<Declaration> Declarations, Diagnostic? Mistake)
{
    public Location LocationOf(int position) => LocationOf(Path, Text, position);

    public static Location LocationOf(string path, SourceText text, int position)
    {
        var span = new TextSpan(position, 0);
        return Location.Create(path, span, text.Lines.GetLinePositionSpan(span));
    }
}
