namespace Tovari;

/// <summary>Thrown when an object is to become a record of its own, but its table only exists inside others.</summary>
public class NoIdentifierException : Exception;
