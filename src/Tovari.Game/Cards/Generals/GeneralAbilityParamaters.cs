namespace Tovari;

/// <summary>What an ability needs to know, by its logic.</summary>
public interface GeneralAbilityParamaters;
