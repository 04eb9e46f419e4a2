// Aliases instead of the library's whole namespace, because its types Table and Offset would conflict with those of the game.
global using ByteBuffer = Google.FlatBuffers.ByteBuffer;
global using FlatBufferBuilder = Google.FlatBuffers.FlatBufferBuilder;
global using StringOffset = Google.FlatBuffers.StringOffset;
global using VectorOffset = Google.FlatBuffers.VectorOffset;
