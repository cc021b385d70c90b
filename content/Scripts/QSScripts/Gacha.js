// Prize draws. Each banner gives some free draws a period, with a pause after each one.
export const newGame = () => ({ banners: {} });

// The first draw is free at once.
export const UnlockGachaBannerAction = ({ banners }, { bannerName, currentTs, resetDuration, maxFreePulls }) => {
  banners[bannerName] ??= {
    isUnlocked: true,
    freePullsAvailable: maxFreePulls,
    freePullReset: currentTs + resetDuration,
    freePullCooldownReset: currentTs,
  };
};

export const DoGachaFreePullAction = ({ banners }, pull) => {
  const banner = banners[pull.bannerName];
  if (banner.freePullReset < pull.currentTs) {
    banner.freePullsAvailable = pull.maxFreePulls;
    banner.freePullReset = pull.currentTs + pull.resetDuration;
  }
  banner.freePullsAvailable -= 1;
  banner.freePullCooldownReset = pull.currentTs + pull.cooldownDuration;
};
