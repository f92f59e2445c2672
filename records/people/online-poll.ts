/** Milliseconds between a dashboard's questions who is online. Learners are many, and are only shown their trainers. */
export const ONLINE_POLL = { learner: 10_000, others: 1_000 }
