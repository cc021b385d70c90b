// Models are read and written through promises. They are settled when the call returns, so who can't wait takes `result`.
const future = call => (...values) => {
  try {
    const result = call(...values);
    return Object.assign(Promise.resolve(result), { result });
  } catch (failure) {
    return Object.defineProperty(Promise.reject(failure), 'result', { get() { throw failure; } });
  }
};

export default runtime => {
  runtime.JsGetModelAsync = future(runtime.JsGetModelAsync);
  runtime.JsSetModelAsync = future(runtime.JsSetModelAsync);
};
