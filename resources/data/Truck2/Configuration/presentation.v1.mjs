// Where the pictures of the burger truck stand on its 3840 x 2560 canvas.

const places = {
  'truck2-bg': [0, 0],
  'addon0-0': [2985, 1225],
  'addon0-1': [2985, 1225],
  'addon1-0': [2375, 1570],
  'addon1-1': [2375, 1570],
  'addon2-0': [2985, 1570],
  'addon2-1': [2985, 1570],
  'addon-shelf': [2350, 1205],
  main: [2375, 1225],
  'tipjar-cover': [565, 906],
  'trash-close': [3165, 47],
  'trash-open': [3165, 47],
  'bowl/bowl0-bottom': [1595, 1390],
  'bowl/bowl0-top0': [1595, 1230],
  'bowl/bowl0-top1': [1595, 1230],
  'bowl/bowl1-bottom': [1595, 1735],
  'bowl/bowl1-top': [1595, 1575],
  'bowl/plate0': [1580, 1215],
  'bowl/plate1': [1580, 1560],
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
  'main/hotgas/hotgas0': [870, 1145],
  'main/hotgas/hotgas1': [870, 1145],
  'main/hotgas/hotgas2': [870, 1145],
  'main/hotgas/hotgas3': [870, 1145],
  'main/hotgas/hotgas4': [870, 1145],
  'main/main-addon0': [870, 1215],
  'main/main-addon0-cooked': [870, 1215],
  'main/main-cook0': [870, 1215],
  'main/main-cook1': [870, 1215],
  'main/main-cooked': [870, 1215],
  'main/main-locked': [870, 1215],
  'main/main-unlocked': [870, 1215],
  'maindish/addon0': [2009, 1659],
  'maindish/addon1': [2004, 1679],
  'maindish/addon2': [2018, 1655],
  'maindish/bowl0-bottom': [2006, 1661],
  'maindish/bowl0-top0': [2004, 1608],
  'maindish/bowl0-top1': [2004, 1608],
  'maindish/bowl1-bottom': [2006, 1661],
  'maindish/bowl1-top': [2004, 1608],
  'maindish/main': [2014, 1667],
  'smalldish/fryer0': [340, 1215],
  'smalldish/fryer1-1': [340, 1215],
  'smalldish/fryer1-2': [340, 1215],
  'smalldish/shelf0': [240, 1575],
  'smalldish/shelf1': [240, 1575],
  'smalldish/shelf2': [240, 1575],
  'smalldish/sidedish0': [453, 1600],
  'smalldish/sidedish1': [453, 1600],
  'smalldish/upgrade-cover': [340, 1215],
};
const at = (x, y) => ({ x, y });

export const pictures = Object.keys(places).map(id => `Truck2/gameplay/${id}`);

// From the bottom bun, each layer lies higher by the thickness of what is under it.
function layers(mask) {
  const [cheese, lettuce, tomato] = [8, 14, 16].map((thickness, i) => mask >> i & 1 ? thickness : 0);
  return {
    mask,
    main: at(8, 6 - lettuce),
    top: at(-2, -53 - lettuce - cheese - tomato),
    cheese: at(3, -2 - lettuce),
    tomato: at(12, -6 - lettuce - cheese),
    lettuce: at(-2, 18),
  };
}

export default pictures => ({
  schemaVersion: 1,
  authority: 'resources/data/Truck2/Configuration/presentation.v1.mjs',
  sourceRevision: '1',
  orderScale: 0.55,
  assets: Object.entries(places).map(([id, place], i) => {
    const { width, height, fingerprint } = pictures[i];
    return { id, sourceSha256: fingerprint, width, height, ...at(...place) };
  }),
  grill: [at(870, 1215), at(1205, 1215), at(870, 1560), at(1205, 1560)],
  friesByCapacity: [[453], [354, 552], [255, 453, 651]].map((row, i) =>
    ({ capacity: i + 1, origins: row.map(x => at(x, 1600)) })),
  assemblyBottom: at(2006, 1661),
  steamOffset: at(0, -70),
  recipes: Array.from({ length: 8 }, (_, mask) => layers(mask)),
});
