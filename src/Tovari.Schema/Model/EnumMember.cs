namespace Tovari.Schema.Model;

/// <summary>A member of an enumeration. In a union, <paramref name="TableName"/> names its table.</summary>
internal sealed record EnumMember(string Name, long Value, string? TableName, string Documentation, int Position);
