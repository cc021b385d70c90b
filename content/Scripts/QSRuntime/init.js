// Brings each action to its rule and the rule to its model, and keeps what the rule has changed.
//
// A module under the module root is named after its model. It exports
//   newGame   what the model holds in a new game; what is added here later reaches old games too
//   newLevel  the same for a model that each level has for itself
//   ...       a rule for each action: (model, arguments, town) => what changes
// Through `town` a rule opens other models (town.Stats) and rolls the dice (town.random(), from 0 up to but without 1).
import { dice } from 'QSRuntime/dice';

// The server runs the same rules later and must come to the same result.
delete globalThis.Date;
delete Math.random;

// The one action that only the server can answer: with all models of the player. No rule needs its dice.
const fetchAction = 'FetchModelsAction';

const modules = {};
const rules = {};

const addressOf = (model, { uid, levelID }) => ({ _id: uid, _sk: modules[model]?.newLevel ? levelID : 'main' });

const kindOf = value => (value === null ? 'null' : Array.isArray(value) ? 'list' : typeof value);

// A member of another kind than in a new game would stop every rule of its model.
const isDamaged = (stored, fresh) =>
  kindOf(stored) !== 'object' ||
  Object.entries({ ver: 0, ...fresh }).some(([name, value]) => name in stored && kindOf(stored[name]) !== kindOf(value));

class Town {
  opened = new Map();

  constructor(runtime, source) {
    this.runtime = runtime;
    this.source = source;
  }

  open(model) {
    const { _id, _sk } = addressOf(model, { uid: this.source, levelID: this.input.levelID });
    const place = `${model}:${_sk}`;
    if (!this.opened.has(place)) {
      const text = this.runtime.JsGetModelAsync(model, _id, _sk).result;
      const { newGame, newLevel } = modules[model];
      const fresh = (newGame ?? newLevel)?.(this.input) ?? {};
      let stored = text ? JSON.parse(text) : {};
      if (isDamaged(stored, fresh)) {
        this.runtime.JsSetModelAside(model, _id, _sk);
        stored = {};
      }
      const value = { ...fresh, ...stored };
      this.opened.set(place, { model, _id, _sk, text, value });
    }
    return this.opened.get(place).value;
  }

  keepChanges() {
    for (const { model, _id, _sk, text, value } of this.opened.values()) {
      if (JSON.stringify(value) === text) continue;
      value.ver = (value.ver ?? 0) + 1;
      this.runtime.JsSetModelAsync(model, _id, _sk, JSON.stringify(value)).result;
    }
  }
}

const learn = (model, { newGame, newLevel, ...actions }) => {
  modules[model] = { newGame, newLevel };
  Object.defineProperty(Town.prototype, model, { get() { return this.open(model); } });
  for (const [action, rule] of Object.entries(actions))
    rules[action] = (town, input) => rule(town.open(model), input, town);
};

// Comes at every start: a new game gets its models, an old one what the rules have added since.
rules.InitializeGameStateAction = town => {
  for (const model in modules) if (modules[model].newGame) town.open(model);
};

// A game that was played without the server, or too long without a network, becomes known to it as a whole.
rules.TakeOverGameAction = ({ runtime, source }, { models }) => {
  for (const { model, sk, data } of models) runtime.JsSetModelAsync(model, source, sk, JSON.stringify(data)).result;
};

export default ({ AppId, ModuleRoot }, runtime, callback) => {
  for (const path of require.catalogue)
    if (path.startsWith(`${ModuleRoot}/`)) learn(path.slice(ModuleRoot.length + 1, -'.js'.length), require(path));

  runtime.JsExecuteActionAsync = call => {
    if (!rules[call.action]) throw new Error(`No module has a rule for ${call.action}`);
    const seeds = JSON.parse(call.seedsString);
    const town = new Town(runtime, call.source);
    const results = JSON.parse(call.inputsString).map((input, index) => {
      town.input = input;
      town.random = dice(`${seeds[index] ?? `${call.creationTimestamp}/${call.deduplicationId}/${index}`}`);
      return rules[call.action](town, input) ?? null;
    });
    town.keepChanges();
    call.callback(JSON.stringify(results));
  };

  runtime.JsGetActionMetaAsync = ({ action, callback }) =>
    callback(action === fetchAction ? '{"actionType":"readonly"}' : '{}');
  runtime.JsGetRngSeedAsync = ({ inputsString, callback }) =>
    callback(JSON.stringify(JSON.parse(inputsString).map(() => null)));
  // Not at every start: it would take back what was played without a network.
  runtime.JsGetFetchModelActionMetadata = () => JSON.stringify({
    actions: [],
    modelToActionMap: Object.fromEntries(Object.keys(modules).map(model => [`quillstone_${AppId}_${model}`, fetchAction])),
  });

  runtime.JsGetDbKey = ({ model, key }) => JSON.stringify(addressOf(model, JSON.parse(key)));
  runtime.JsRunStaticMethod = ({ className, methodName, inputString, callback }) =>
    callback(JSON.stringify(require(`${ModuleRoot}/${className}`)[methodName](JSON.parse(inputString)) ?? null));

  callback('');
};
