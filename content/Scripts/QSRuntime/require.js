// Makes modules of the texts that the game holds: the first script that runs.
// Modules import and export like any others. The engine runs plain scripts only, so these words are translated.
(catalogue, read) => {
  const asScript = text => text
    .replace(/^import (\{.*\}) from (.*);$/gm, 'const $1 = require($2);')
    .replace(/^export const (\w+)/gm, 'const $1 = exports.$1')
    .replace(/^export default/m, 'module.exports =');

  const loaded = {};
  globalThis.require = name => {
    const path = name.endsWith('.js') ? name : name + '.js';
    if (!loaded[path]) {
      const module = loaded[path] = { exports: {} };
      // The text starts on the first line, so that failures name the right one.
      const script = `(function (module, exports) { 'use strict'; ${asScript(read(path))}\n})\n//# sourceURL=${path}`;
      (0, eval)(script)(module, module.exports);
    }
    return loaded[path].exports;
  };
  require.catalogue = JSON.parse(catalogue);
}
