// Aliases instead of the library's whole namespace: its own Table and Offset are other types than the game's.
global using ByteBuffer = Google.FlatBuffers.ByteBuffer;
global using FlatBufferBuilder = Google.FlatBuffers.FlatBufferBuilder;
global using StringOffset = Google.FlatBuffers.StringOffset;
global using VectorOffset = Google.FlatBuffers.VectorOffset;
