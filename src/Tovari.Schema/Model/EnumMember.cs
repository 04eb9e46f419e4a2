namespace Tovari.Schema.Model;

/// <summary>A member of an enumeration. In a union, each member except NONE stands for the table <paramref name="TableName"/>.</summary>
internal sealed record EnumMember(string Name, long Value, string? TableName, string Documentation, int Position);
