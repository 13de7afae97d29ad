// Where pictures are in the ice-cream truck, on its canvas of 3840 x 2560. Screens of 5:4 show only x 320 to 3520.

// From back to front. Decorations appear once the player owns them.
const scene = {
  'truck1-bg': [0, 0],
  'deco/t1-d0': [0, 448],
  'deco/t1-d10': [0, 1118],
  'deco/t1-d1': [3025, 361],
  'deco/t1-d2': [560, 498],
  'deco/t1-d3': [3039, 968],
  'deco/t1-d4': [364, 556],
  'deco/t1-d5': [3174, 372],
  'deco/t1-d6': [338, 829],
  'deco/t1-d7': [3371, 704],
  'deco/t1-d8': [0, 0],
  'deco/t1-d9': [127, 1056],
  'deco/t1-d11': [112, 0],
  'deco/t1-d12': [3039, 639],
};

// Equipment with a fixed position. The kitchen's code places the pictures that are in neither list.
const equipment = {
  'addon/addon0': [1245, 1525],
  'addon/addon1': [1162, 1726],
  'bowl/bowl0-0': [2314, 1218],
  'bowl/bowl0-1': [2314, 1218],
  'bowl/bowl1-0': [2552, 1222],
  'bowl/bowl1-1': [2552, 1222],
  'main/main0-0': [435, 1397],
  'main/main0-1': [435, 1397],
  'main/main1-0': [252, 1630],
  'main/main1-1': [252, 1630],
  'main/main2-0': [779, 1395],
  'main/main2-1': [779, 1395],
  'main/main3-0': [645, 1630],
  'main/main3-1': [645, 1630],
  'side/side0': [1340, 1243],
  'side/side1': [1627, 1241],
  'side/side2': [1914, 1240],
  'smalldish/stacked-cone0': [3320, 1130], // the lowest cone of the stack
  'smalldish/stacked-cone1': [3320, 1130],
  'smalldish/switch0-off': [3143, 1387],
  'smalldish/switch0-on': [3143, 1387],
  'smalldish/switch1-off': [3305, 1388],
  'smalldish/switch1-on': [3305, 1388],
  'smalldish/switch2-off': [3467, 1388],
  'smalldish/switch2-on': [3467, 1388],
  'truck1-bgcover': [77, 1146],
};

const places = { ...scene, ...equipment };
const at = (x, y) => ({ x, y });

export const pictures = 'Truck1/gameplay';

export default pictures => ({
  assets: pictures.map(({ id, width, height }) => ({ id, width, height, ...at(...places[id] ?? [0, 0]) })),
  scene: Object.keys(scene),
  tipJar: 'Truck1/gameplay/tipjar/tipjar-cover',
  assembly: at(1783, 1513),
  serving: { ...at(1690, 1513), width: 524, height: 393 },
  coneMakers: [at(2312, 1521), at(2670, 1524)],
  outlets: [at(3118, 1628), at(3281, 1628), at(3443, 1628)],
});
