/** For a list in which other people's requests, bids and answers arrive while somebody looks at it. */
export const FROM_OTHERS = { refetchInterval: 20_000 } as const;
