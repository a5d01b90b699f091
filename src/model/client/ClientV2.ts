import { Client } from './Client'

/** A client at the newer address, which the office's editor uses. */
export class ClientV2 extends Client {
  protected override urlRoot() {
    return `api/v2/${super.urlRoot()}`
  }
}
