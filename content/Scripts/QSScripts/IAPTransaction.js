// How often each product was bought. A purchase that was cut off comes again with the same receipt and counts once.
import { add } from 'QSRuntime/lists';

export const newGame = () => ({ timesPurchasedEachSKU: {}, receipts: [] });

export const ApplyIAPPurchaseAction = ({ timesPurchasedEachSKU, receipts }, { sku, receipt }) => {
  if (receipts.includes(receipt)) return;
  if (receipt) receipts.push(receipt);
  add(timesPurchasedEachSKU, sku);
};
