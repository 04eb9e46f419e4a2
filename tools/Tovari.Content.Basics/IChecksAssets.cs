namespace Tovari.Content;

/// <summary>Marks a step whose sources refer to assets: its jobs run again when any asset is added or removed.</summary>
public interface IChecksAssets;
