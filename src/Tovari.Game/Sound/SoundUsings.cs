global using SoundManager = Velmora.SoundManager;
