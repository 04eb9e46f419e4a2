namespace Tovari;

/// <summary>Somebody who strolls through the home base.</summary>
public partial class Citizen;
