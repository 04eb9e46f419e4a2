namespace System.Runtime.CompilerServices;

/// <summary>Needed to compile records, because source generators must target an old version of .NET that lacks this type.</summary>
internal static class IsExternalInit;
