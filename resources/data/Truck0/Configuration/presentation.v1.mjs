// Where pictures are in the ramen truck, on its canvas of 3840 x 2560. Screens of 5:4 show only x 320 to 3520.

// From back to front. Decorations appear once the player owns them; those before 'truck0-bg' hang outside the truck.
const scene = {
  'deco/t0-d0': [833, 332],
  'truck0-bg': [0, 0],
  'deco/t0-d1': [0, 258],
  'deco/t0-d2': [516, 310],
  'deco/t0-d3': [3037, 346],
  'deco/t0-d4': [394, 608],
  'deco/t0-d5': [3278, 2],
  'deco/t0-d6': [3067, 545],
  'deco/t0-d7': [3380, 602],
  'deco/t0-d9': [339, 936],
  'deco/t0-d10': [0, 1300],
  'deco/t0-d8': [3264, 969],
};

// Equipment with a fixed position. The kitchen's code places the pictures that are in neither list.
const equipment = {
  'addon/addon-shelf': [1207, 1213],
  'addon/addon0': [2252, 1433],
  'addon/addon1': [1259, 1231],
  'addon/addon1-locked': [1259, 1231],
  'addon/addon2': [1540, 1238],
  'addon/addon2-locked': [1540, 1231],
  'addon/addon3': [1808, 1227],
  'addon/addon3-locked': [1808, 1231],
  'assemble-plate': [1547, 1565],
  'bowl/bowl0-0': [2652, 1057],
  'bowl/bowl0-1': [2652, 1057],
  'bowl/bowl0-2': [2652, 1057],
  'bowl/bowl1-0': [2966, 1057],
  'bowl/bowl1-1': [2966, 1057],
  'bowl/bowl1-2': [2966, 1057],
  'deco/t0-d11': [3206, 1492], // drawn with the tea tray, on which it stands
  main1: [2151, 1104],
  'side/side0': [1116, 1436],
  'side/side1': [2313, 1651],
  'side/side2': [998, 1653],
  'smalldish/pot0': [2796, 1426],
  'smalldish/pot1': [2796, 1426],
  'smalldish/teaplate': [2687, 1492],
};

const places = { ...scene, ...equipment };
const at = (x, y) => ({ x, y });

export const pictures = 'Truck0/gameplay';

export default pictures => ({
  assets: pictures.map(({ id, width, height }) => ({ id, width, height, ...at(...places[id] ?? [0, 0]) })),
  scene: Object.keys(scene),
  tipJar: 'Truck0/gameplay/tipjar/tipjar-cover',
  pots: [at(402, 1171), at(677, 1171), at(269, 1355), at(568, 1355)],
  assembly: at(1692, 1433),
  serving: { ...at(1547, 1433), width: 729, height: 490 },
  cups: [at(2960, 1690), at(3165, 1690), at(3364, 1690)],
  pouringOffset: at(-280, -307), // from the cup to the pot: brings the spout over the middle of the cup
});
