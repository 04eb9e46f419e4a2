using System.Globalization;
using System.Numerics;

namespace Tovari.Walkthrough;

/// <summary>The target of a step: a point, a visible text, or an object by its name.</summary>
internal abstract record Target
{
    /// <summary>A point in pixels from the top left corner, as image viewers show it.</summary>
    public sealed record Pixel(Vector2 Position) : Target;

    public sealed record ShownText(string Text) : Target
    {
        public override string ToString() => $"\"{Text}\"";
    }

    /// <summary>Names of nested objects, the outermost first. There may be other objects between them.</summary>
    public sealed record Named(string Path, IReadOnlyList<NamePart> Parts) : Target
    {
        public static Named Parse(string path) => new(path, [.. path.Split('/').Select(ParsePart)]);

        public override string ToString() => Path;

        /// <summary>Parses a name. "Row" means all objects of this name, "Row[2]" only the second visible one.</summary>
        private static NamePart ParsePart(string part)
        {
            var bracket = part.EndsWith(']') ? part.LastIndexOf('[') : -1;
            if (bracket > 0 && int.TryParse(part.AsSpan(bracket + 1, part.Length - bracket - 2), NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number > 0)
                return new NamePart(part[..bracket], number);
            return part.Length > 0 ? new NamePart(part, 0) : throw new StepException("A name before or after a slash is missing");
        }
    }
}
