// setTimeout and its kin. `now` gives milliseconds; `wake` asks the game to tick for as long as there are timers.
export default (now, wake) => {
  const timers = new Map();
  let count = 0;

  const set = repeats => (work, delay = 0, ...values) => {
    timers.set(++count, { work, delay, values, repeats, due: Number(now()) + delay });
    wake();
    return count;
  };
  globalThis.setTimeout = set(false);
  globalThis.setInterval = set(true);
  globalThis.clearTimeout = globalThis.clearInterval = id => void timers.delete(id);

  // The tick. It tells whether it found timers: what they leave to promises may set the next ones.
  return () => {
    const time = Number(now());
    const found = [...timers].sort(([, a], [, b]) => a.due - b.due);
    for (const [id, timer] of found) {
      if (timer.due > time || !timers.has(id)) continue;
      if (timer.repeats) timer.due = time + timer.delay;
      else timers.delete(id);
      timer.work(...timer.values);
    }
    return found.length > 0;
  };
};
