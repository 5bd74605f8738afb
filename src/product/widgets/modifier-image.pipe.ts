import { inject, Pipe, PipeTransform } from '@angular/core';
import { UtilitiesService } from '../../app/platform/utilities.service';
import { StoreHandle } from '../../core/state/root-state';
import type { OptionNode } from '../form/option-nodes';

/** The picture of an option, out of the menu that it belongs to. */
@Pipe({ name: 'modifierImage' })
export class ModifierImagePipe implements PipeTransform {
  private readonly store = inject(StoreHandle);
  private readonly isMobile = inject(UtilitiesService).isMobilePlatform();

  transform({ record }: OptionNode): string | undefined {
    const filename = this.isMobile ? record.mobileimagefilename : record.imagefilename;
    const { selectedMenu } = this.store.getValue().appState;
    return filename && selectedMenu ? selectedMenu.imagepath + filename : undefined;
  }
}
