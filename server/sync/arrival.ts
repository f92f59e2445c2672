import type { Row } from './merge'

/** A record that has arrived: what this server had, and what it has now. */
export interface Arrival {
  before?: Row
  row: Row
}
