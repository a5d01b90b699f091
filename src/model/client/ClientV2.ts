import { Client } from './Client'

/** The client under the newer address, which the office's editor uses. */
export class ClientV2 extends Client {
  protected override urlRoot() {
    return `api/v2/${super.urlRoot()}`
  }
}
