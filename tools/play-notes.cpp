// play-notes FONT NOTES.mid OUT: renders a MIDI file with FluidSynth to raw stereo sound (32-bit floats).
#include <cstdio>
#include <utility>

#include <fluidsynth.h>

// Sets up a synthesizer and a player, then pulls sound from the synthesizer block by block into
// the output until the player is done.
int main(int, char** arguments) {
  fluid_settings_t* settings = new_fluid_settings();
  // Ties the player's clock to the samples rendered, not to real time, so the loop below can
  // outrun playback without changing the tempo.
  fluid_settings_setstr(settings, "player.timing-source", "sample");
  fluid_settings_setint(settings, "synth.dynamic-sample-loading", 1);
  fluid_settings_setint(settings, "synth.chorus.active", 0);
  for (const auto& [name, value] : {std::pair{"synth.gain", 0.6}, {"synth.reverb.room-size", 0.6},
             {"synth.reverb.damp", 0.5}, {"synth.reverb.width", 0.8}, {"synth.reverb.level", 0.75}})
    fluid_settings_setnum(settings, name, value);

  fluid_synth_t* synth = new_fluid_synth(settings);
  fluid_player_t* player = new_fluid_player(synth);
  if (fluid_synth_sfload(synth, arguments[1], 1) == FLUID_FAILED ||
      fluid_player_add(player, arguments[2]) != FLUID_OK || fluid_player_play(player) != FLUID_OK)
    return 1; // FluidSynth has printed the reason

  std::FILE* out = std::fopen(arguments[3], "wb");
  while (out && !std::ferror(out) && fluid_player_get_status(player) == FLUID_PLAYER_PLAYING) {
    float samples[128];
    // Left starts at index 0 and right at 1, both in steps of 2, so 64 frames fill the 128 floats.
    fluid_synth_write_float(synth, 64, samples, 0, 2, samples, 1, 2);
    std::fwrite(samples, sizeof samples, 1, out);
  }
  // Closing writes out what is still buffered, so a full disk may show up only here.
  if (!out || std::ferror(out) || std::fclose(out)) {
    std::perror(arguments[3]);
    return 1;
  }
}
