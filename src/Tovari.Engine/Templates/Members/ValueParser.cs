using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;
using System.Reflection;

namespace Tovari.Engine;

/// <summary>Parses simple values, in the same way for templates, settings and animation clips.</summary>
public static class ValueParser
{
    private static readonly Dictionary<string, Color> ColorsByName = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = Color.White,
        ["black"] = Color.Black,
        ["clear"] = Color.Clear,
    };

    private static readonly ConcurrentDictionary<Type, MethodInfo?> Parsers = new();
    private static readonly ConcurrentDictionary<Type, NumericConstructor?> NumericConstructorsByType = new();

    private sealed record NumericConstructor(ConstructorInfo Constructor, ParameterInfo[] Parameters, int MinCount);

    /// <summary>Returns whether values of this type can be written as text.</summary>
    public static bool CanParse(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        return type == typeof(string) || type.IsPrimitive || type.IsEnum || type == typeof(decimal) || FindParser(type) != null || FindNumericConstructor(type) != null;
    }

    /// <summary>
    /// Parses numbers, booleans, enumerations by name (several with commas), texts, colours, rotations in degrees, and structs made of numbers,
    /// which are separated by commas. Other types, such as <see cref="Curve"/>, need a static <c>Parse</c> method.
    /// </summary>
    public static bool TryParse(Type type, string text, out object? value)
    {
        value = null;
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return text.Length == 0 || TryParse(inner, text, out value);
        if (type == typeof(string))
        {
            value = text.Replace("\\n", "\n");
            return true;
        }
        text = text.Trim();
        if (type == typeof(Color) && TryParseColor(text, out var color))
        {
            value = color;
            return true;
        }
        if (type == typeof(Quaternion))
        {
            if (!TryParse(typeof(Vector3), text, out var degrees))
                return false;
            value = Rotations.FromEuler((Vector3)degrees!);
            return true;
        }
        if (type.IsEnum)
            return text.Length > 0 && !char.IsAsciiDigit(text[0]) && Enum.TryParse(type, text, ignoreCase: true, out value);
        if (FindParser(type) is { } parser)
            return TryParse(parser, text, out value);
        return type.IsPrimitive || type == typeof(decimal) ? TryParseNumber(type, text, out value) : TryParseNumericStruct(type, text, out value);
    }

    public static bool TryParse<T>(string text, out T value)
    {
        var parsed = TryParse(typeof(T), text, out var found);
        value = parsed ? (T)found! : default!;
        return parsed;
    }

    /// <summary>Returns the error message for a text that isn't a value of the type.</summary>
    internal static string GetErrorMessage(Type type, string text)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (FindParser(type) is not { } parser)
            return $"\"{text}\" isn't valid here; write {DescribeExpectedText(type)}";
        // Parses the text again, because the parser's exception describes the mistake.
        try
        {
            parser.Invoke(null, BindingFlags.DoNotWrapExceptions, null, [text], null);
            return "";
        }
        catch (FormatException error)
        {
            return error.Message;
        }
    }

    private static string DescribeExpectedText(Type type)
    {
        if (type.IsEnum)
            return "one of " + string.Join(", ", Enum.GetNames(type));
        if (type == typeof(bool))
            return "true or false";
        if (type == typeof(Color))
            return "a colour such as ffcc00";
        if (type == typeof(Quaternion))
            return "degrees around x,y,z";
        if (type == typeof(float) || type == typeof(double) || type == typeof(decimal))
            return "a number such as 1.5";
        if (type.IsPrimitive)
            return "a whole number";
        return FindNumericConstructor(type) is { } parts
            ? "numbers " + string.Join(',', parts.Parameters.Select(p => p.Name!.ToLowerInvariant()))
            : $"a {type.Name}";
    }

    /// <summary>Parses a name or a hexadecimal colour. <see cref="TryParseNumericStruct"/> parses colours such as "1,0.5,0".</summary>
    private static bool TryParseColor(string text, out Color color)
        => ColorsByName.TryGetValue(text, out color) || !text.Contains(',') && Color.TryParse(text, out color);

    private static bool TryParseNumber(Type type, string text, out object? value)
    {
        value = null;
        // Otherwise .NET would ignore the comma in a float and read "1,5" as 15.
        if (text.Contains(','))
            return false;
        try
        {
            value = Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
            return true;
        }
        catch (Exception error) when (error is FormatException or OverflowException or InvalidCastException)
        {
            return false;
        }
    }

    /// <summary>
    /// Returns the static Parse method of a type. Null if there is none, and for .NET's own types, such as int, which this class parses itself.
    /// </summary>
    private static MethodInfo? FindParser(Type type) => type.Assembly == typeof(object).Assembly ? null : Parsers.GetOrAdd(type, static t =>
        t.GetMethod("Parse", BindingFlags.Public | BindingFlags.Static, [typeof(string)]) is { } parser && parser.ReturnType == t ? parser : null);

    private static bool TryParse(MethodInfo parser, string text, out object? value)
    {
        try
        {
            value = parser.Invoke(null, BindingFlags.DoNotWrapExceptions, null, [text], null);
            return true;
        }
        catch (FormatException)
        {
            value = null;
            return false;
        }
    }

    /// <summary>
    /// Parses a struct made of numbers. Optional parameters of its constructor can be omitted, and so can the z of a Vector3, which is then 0.
    /// </summary>
    private static bool TryParseNumericStruct(Type type, string text, out object? value)
    {
        value = null;
        if (FindNumericConstructor(type) is not var (constructor, parameters, minCount))
            return false;
        var texts = text.Split(',');
        if (texts.Length > parameters.Length || texts.Length < minCount)
            return false;
        var parts = new object?[parameters.Length];
        for (var i = 0; i < parts.Length; i++)
        {
            if (i >= texts.Length)
                parts[i] = parameters[i].HasDefaultValue ? parameters[i].DefaultValue : 0f;
            else if (!TryParseNumber(parameters[i].ParameterType, texts[i].Trim(), out parts[i]))
                return false;
        }
        value = constructor.Invoke(parts);
        return true;
    }

    /// <summary>Returns a struct's longest constructor whose parameters are all numbers; null for other types, and if there is none.</summary>
    private static NumericConstructor? FindNumericConstructor(Type type) => NumericConstructorsByType.GetOrAdd(type, static t =>
    {
        if (!t.IsValueType || t.IsPrimitive || t.IsEnum)
            return null;
        var constructor = t.GetConstructors()
            .Where(c => c.GetParameters() is { Length: > 0 } all && all.All(p => p.ParameterType.IsPrimitive))
            .MaxBy(c => c.GetParameters().Length);
        if (constructor?.GetParameters() is not { } parameters)
            return null;
        // The z of a Vector3 can be omitted, although its constructor requires it.
        return new NumericConstructor(constructor, parameters, t == typeof(Vector3) ? 2 : parameters.Count(static p => !p.HasDefaultValue));
    });
}
