// Where pictures are in the bundt-cake truck, on its canvas of 3840 x 2560. Screens of 5:4 show only x 320 to 3520.

// From back to front. Decorations appear once the player owns them; those after 'tip-jar' stand in front of the jar.
const scene = {
  'truck3-bg': [0, 0],
  'deco/t3-d0': [833, 300],
  'deco/t3-d1': [20, 430],
  'deco/t3-d2': [290, 430],
  'deco/t3-d3': [3095, 430],
  'deco/t3-d4': [535, 430],
  'deco/t3-d5': [3335, 430],
  'deco/t3-d6': [290, 670],
  'deco/t3-d7': [3585, 430],
  'deco/t3-d8': [3070, 680],
  'deco/t3-d9': [20, 920],
  'tip-jar': [530, 920],
  'deco/t3-d10': [300, 985],
  'deco/t3-d11': [3320, 700],
};

// Equipment with a fixed position. The kitchen's code places the pictures that are in neither list.
const equipment = {
  side: [1560, 1215],
  'addon/addon0-0': [1850, 1215],
  'addon/addon0-1': [1850, 1215],
  'addon/addon1-0': [2140, 1215],
  'addon/addon1-1': [2140, 1215],
  'addon/addon2-0': [2430, 1215],
  'addon/addon2-1': [2430, 1215],
  'main/main0': [1200, 1225],
  'main/main1': [1200, 1570],
  'oven/oven-levelup': [240, 1215],
  'smalldish/cupstack0': [2180, 1530],
  'smalldish/cupstack1': [2180, 1530],
  'smalldish/cupstack2': [2180, 1530],
  'smalldish/slot-up1': [3010, 1215],
  'smalldish/slot-up2': [3300, 1215],
  'smalldish/smalldish-addon0': [2440, 1530],
  'smalldish/smalldish-addon1': [2440, 1720],
};

const places = { ...scene, ...equipment };
const at = (x, y) => ({ x, y });
const taps = [2720, 3010, 3300];

export const pictures = 'Truck3/gameplay';

export default pictures => ({
  assets: pictures.map(({ id, width, height }) => ({ id, width, height, ...at(...places[id] ?? [0, 0]) })),
  scene: Object.keys(scene),
  tipJar: 'Truck0/gameplay/tipjar/tipjar-cover',
  pans: [at(840, 1225), at(840, 1455), at(840, 1685)],
  ovens: [at(330, 1215), at(330, 1560)],
  cups: taps.map(x => at(x + 27, 1530)),
  slotBottoms: taps.map(x => at(x, 1540)),
  ovenPanOffset: at(75, 105),
  steamOffset: at(78, -30),
  assembly: at(1640, 1520),
  serving: { ...at(1616, 1520), width: 522, height: 394 },
});
