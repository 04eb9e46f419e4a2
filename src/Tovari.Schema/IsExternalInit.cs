namespace System.Runtime.CompilerServices;

/// <summary>Lets records be written for the old library that the compiler loads generators with.</summary>
internal static class IsExternalInit;
