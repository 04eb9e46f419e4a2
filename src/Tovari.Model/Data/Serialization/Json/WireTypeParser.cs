namespace Tovari;

/// <summary>
/// Parses the name of an array or generic type, such as "A`1[[B, Module]]" or "A[]". Each type in the name must be in <paramref name="types"/>.
/// </summary>
/// <param name="construct">Creates a generic type from its definition and arguments or, without arguments, an array type.</param>
internal ref struct WireTypeParser(string text, IReadOnlyDictionary<string, Type> types, Func<Type, Type[], Type> construct)
{
    private const int MaxArgumentDepth = 8;
    private const int MaxArrayDepth = 3;

    private readonly ReadOnlySpan<char> text = text;
    private int position;

    public Type Read()
    {
        var type = ReadType(0);
        return position == text.Length ? type : throw CreateError();
    }

    private Type ReadType(int depth)
    {
        if (depth > MaxArgumentDepth)
            throw CreateError();
        var length = text[position..].IndexOfAny("[],");
        var name = length < 0 ? text[position..] : text.Slice(position, length);
        position += name.Length;
        if (!types.TryGetValue(name.ToString(), out var type))
            throw CreateError();
        if (type.IsGenericTypeDefinition)
            type = construct(type, ReadArguments(type.GetGenericArguments().Length, depth));
        for (var arrays = 0; TrySkip("[]"); arrays++)
            type = arrays < MaxArrayDepth ? construct(type, []) : throw CreateError();
        return type;
    }

    private Type[] ReadArguments(int count, int depth)
    {
        var arguments = new Type[count];
        for (var i = 0; i < count; i++)
        {
            Skip(i == 0 ? "[[" : ",[");
            arguments[i] = ReadType(depth + 1);
            // Skips the name of the assembly, which follows the type's name up to the bracket.
            var end = text[position..].IndexOf(']');
            position = end < 0 ? throw CreateError() : position + end;
            Skip("]");
        }
        Skip("]");
        return arguments;
    }

    private void Skip(string expected)
    {
        if (!TrySkip(expected))
            throw CreateError();
    }

    private bool TrySkip(string expected)
    {
        if (!text[position..].StartsWith(expected))
            return false;
        position += expected.Length;
        return true;
    }

    private readonly UnknownWireTypeException CreateError() => new(text.ToString());
}
