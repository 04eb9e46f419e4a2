namespace Tovari;

/// <summary>A spell that was cast.</summary>
public partial class BattleSpell;
