using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Tovari.Schema.Model;

/// <summary>The declarations in a schema file, or the mistake at which parsing stopped.</summary>
internal sealed record SchemaFile(string Path, SourceText Text, List<Declaration> Declarations, Diagnostic? Mistake)
{
    public Location GetLocation(int position) => GetLocation(Path, Text, position);

    public static Location GetLocation(string path, SourceText text, int position)
    {
        var span = new TextSpan(position, 0);
        return Location.Create(path, span, text.Lines.GetLinePositionSpan(span));
    }
}
