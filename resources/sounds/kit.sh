# Functions for the noise scripts. Each call adds a layer to the sound; "norm -12" at the end sets its peak to -12 dB.
layers=0
export LC_ALL=C # awk must print 0.5, not 0,5

# SoX starts a gliding sine at an odd point of its wave, which clicks. This awk function returns the SoX arguments for a
# sine that starts after a given number of turns instead.
tone='function tone(from, to, seconds, turns) {
  if (from != to) turns -= seconds * from / log(to / from)
  return "sine " from (from == to ? "" : "/" to) " 0 " 100 * (turns - int(turns) + (turns < int(turns)))
}'

# layer EFFECT ...: a sound that SoX makes without input. Example: layer synth 0.1 sine 440 fade l 0 0.1 0.1 norm -12
layer() {
  sox -R -r 44100 -c 1 -n -e float -b 32 "layer$((++layers)).wav" "$@"
}

# grains COUNT SPAN LENGTH LOW HIGH GLIDE EFFECT ...: COUNT short tones of LENGTH seconds, scattered over SPAN seconds.
# Each starts between LOW and HIGH Hz and glides to GLIDE times its pitch. For bubbles, drops and crackle.
grains() {
  local tones
  layers=$((layers + 1))
  tones=$(awk -v seed=$layers -v values="${*:1:6}" "$tone"' BEGIN {
    srand(seed * 7919)
    split(values, value, " ")
    count = value[1]; span = value[2]; len = value[3]; low = value[4]; high = value[5]; glide = value[6]
    for (i = 1; i <= count; i++) {
      pitch = low * (high / low) ^ rand()
      synth = synth " " tone(pitch, pitch * glide, len, 0)
      delay = delay sprintf(" %.4f", span * (i - rand()) / count)
      mix = mix sprintf("%s%dv%.3f", i > 1 ? "," : "", i, 0.1 + 0.9 * rand() ^ 2)
    }
    print "synth", len, synth, "fade l 0", len, len, "fade t 0.002 delay", delay, "remix", mix
  }')
  sox -r 44100 -c "$1" -n -e float -b 32 "layer$layers.wav" $tones "${@:7}"
}

# strike THING PITCH LENGTH LEVEL TIME ...: a struck bell, coin, glass or piece of wood, once at each TIME in seconds.
# A THING is a list of partials: RATIO to the pitch, and volume in DB.
bell='1:0 1.004:-4 2.71:-10 5.1:-20'
coin='1:0 1.73:-5 2.33:-6 3.9:-14'
glass='1:0 2.3:-8 4.2:-16'
wood='1:0 2.8:-12 5.4:-20'
strike() {
  local partial tones
  for partial in $1; do
    tones=$(awk -v partial="$partial" -v pitch="$2" -v len="$3" -v level="$4" -v times="${*:5}" 'BEGIN {
      split(partial, part, ":")
      len /= part[1] ^ 0.7
      count = split(times, time, " ")
      print count, "synth", len, "sine", pitch * part[1], "fade l 0", len, len, "fade t 0.002"
      print "delay", times, "remix 1-" count, "norm", level + part[2]
    }')
    sox -r 44100 -c ${tones%% *} -n -e float -b 32 "layer$((++layers)).wav" ${tones#* }
  done
}

# glide "PITCH SECONDS PITCH SECONDS ... PITCH" EFFECT ...: one continuous tone that glides through these pitches.
glide() {
  local stretch stretches=()
  while read -r stretch; do
    stretches+=("|sox -r 44100 -c 1 -n -p synth $stretch")
  done < <(awk -v line="$1" "$tone"' BEGIN {
    count = split(line, value, " ")
    for (i = 1; i < count; i += 2) {
      from = value[i]; seconds = value[i + 1]; to = value[i + 2]
      print seconds, tone(from, to, seconds, turns)
      turns += seconds * (from == to ? from : (to - from) / log(to / from))
    }
  }')
  sox "${stretches[@]}" -e float -b 32 "layer$((++layers)).wav" "${@:2}"
}

# play-sound.mjs calls this after the script. SoX cannot mix a single file, so a silent copy of the first layer joins.
mixdown() {
  local file parts=()
  for file in layer*.wav; do parts+=(-v 1 "$file"); done
  sox -m "${parts[@]}" -v 0 layer1.wav made.wav
}

# cone_maker SECONDS: batter hisses in a waffle iron, which opens with a click and a ping 0.6 seconds before the end.
cone_maker() {
  layer synth "$1" pinknoise highpass 900 lowpass 3800 fade h 0.2 "$1" 1.2 norm -18
  grains $(($1 * 20)) $(($1 - 1)) 0.1 500 1400 1.3 norm -8
  strike "$wood" 700 0.1 -14 "$(($1 - 1)).4"
  strike "$bell" 1318.5 0.9 -18 "$(($1 - 1)).45"
}
