// Where pictures are in the burger truck, on its canvas of 3840 x 2560. Screens of 5:4 show only x 320 to 3520.

// From back to front. Decorations appear once the player owns them.
const scene = {
  'truck2-bg': [0, 0],
  'deco/t2-d0': [833, 300],
  'deco/t2-d1': [20, 430],
  'deco/t2-d2': [290, 430],
  'deco/t2-d3': [3095, 430],
  'deco/t2-d4': [560, 430],
  'deco/t2-d5': [3335, 430],
  'deco/t2-d6': [290, 670],
  'deco/t2-d7': [3585, 430],
  'deco/t2-d8': [3070, 680],
  'deco/t2-d9': [20, 900],
  'deco/t2-d10': [3320, 690],
  'deco/t2-d11': [2000, 1225],
};

// Equipment with a fixed position. The kitchen's code places the pictures that are in neither list.
const equipment = {
  'addon0-0': [2985, 1225],
  'addon0-1': [2985, 1225],
  'addon1-0': [2375, 1570],
  'addon1-1': [2375, 1570],
  'addon2-0': [2985, 1570],
  'addon2-1': [2985, 1570],
  'addon-shelf': [2350, 1205],
  main: [2375, 1225],
  'bowl/bowl0-bottom': [1595, 1390],
  'bowl/bowl0-top0': [1595, 1230],
  'bowl/bowl0-top1': [1595, 1230],
  'bowl/bowl1-bottom': [1595, 1735],
  'bowl/bowl1-top': [1595, 1575],
  'bowl/plate0': [1580, 1215],
  'bowl/plate1': [1580, 1560],
  'smalldish/fryer0': [340, 1215],
  'smalldish/fryer1-1': [340, 1215],
  'smalldish/fryer1-2': [340, 1215],
  'smalldish/shelf0': [240, 1575],
  'smalldish/shelf1': [240, 1575],
  'smalldish/shelf2': [240, 1575],
  'smalldish/upgrade-cover': [340, 1215],
};

const places = { ...scene, ...equipment };
const at = (x, y) => ({ x, y });

export const pictures = 'Truck2/gameplay';

// From the bottom bun, each layer lies higher by the thickness of what is under it.
function layers(mask) {
  const [cheese, lettuce, tomato] = [14, 14, 16].map((thickness, i) => mask >> i & 1 ? thickness : 0);
  return {
    main: at(8, 6 - lettuce),
    top: at(-2, -53 - lettuce - cheese - tomato),
    cheese: at(3, -2 - lettuce),
    tomato: at(12, -2 - lettuce - cheese),
    lettuce: at(-2, 18),
  };
}

export default pictures => ({
  assets: pictures.map(({ id, width, height }) => ({ id, width, height, ...at(...places[id] ?? [0, 0]) })),
  scene: Object.keys(scene),
  tipJar: 'Truck2/gameplay/tipjar-cover',
  grill: [at(870, 1215), at(1205, 1215), at(870, 1560), at(1205, 1560)],
  friesByCapacity: [[453], [354, 552], [255, 453, 651]].map(row => ({ origins: row.map(x => at(x, 1600)) })),
  assemblyBottom: at(2006, 1661),
  serving: { ...at(1970, 1564), width: 360, height: 340 },
  steamOffset: at(0, -70),
  recipes: Array.from({ length: 8 }, (_, mask) => layers(mask)),
});
