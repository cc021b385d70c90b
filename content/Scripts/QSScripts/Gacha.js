// Prize draws. Each banner gives some free draws a period, with a pause after each one.
export const newGame = () => ({ banners: {} });

// A period that the table leaves out would make every draw free.
const period = seconds => (seconds > 0 ? seconds : 24 * 60 * 60);

// The first draw is free at once. A banner whose period ends later than it can was used while the clock was ahead, and
// waits for its next one from now.
export const UnlockGachaBannerAction = ({ banners }, { bannerName, currentTs, resetDuration, maxFreePulls }) => {
  if (banners[bannerName]?.freePullReset <= currentTs + period(resetDuration)) return;
  banners[bannerName] = {
    isUnlocked: true,
    freePullsAvailable: banners[bannerName]?.freePullsAvailable ?? maxFreePulls,
    freePullReset: currentTs + period(resetDuration),
    freePullCooldownReset: currentTs,
  };
};

export const DoGachaFreePullAction = ({ banners }, pull) => {
  const banner = banners[pull.bannerName];
  if (banner.freePullReset < pull.currentTs) {
    banner.freePullsAvailable = pull.maxFreePulls;
    banner.freePullReset = pull.currentTs + period(pull.resetDuration);
  }
  banner.freePullsAvailable -= 1;
  banner.freePullCooldownReset = pull.currentTs + pull.cooldownDuration;
};
