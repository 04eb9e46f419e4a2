namespace System.Runtime.CompilerServices;

/// <summary>Needed to compile records, because source generators must target .NET Standard 2.0, which lacks this type.</summary>
internal static class IsExternalInit;
