/** What `selectedCompanyIds` held when a question took it along. The next tick makes another selection of it. */
export const askedSelections = new WeakSet<readonly number[]>();
