namespace Tovari.Content;

/// <summary>Marks a step whose sources name assets: it works again when assets come or go.</summary>
public interface IChecksAssets;
