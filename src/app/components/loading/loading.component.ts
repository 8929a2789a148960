import { Component } from '@angular/core';

@Component({
  selector: 'ov-loading',
  template: `
    <div class="loading-component tabPageLoaderZIndex" role="status">
      <div class="loadingtxtLoading">
        <div>
          <span class="loginLogoOlvenuLoading">Olvenu</span
          ><span class="loginLogoDomvaroLoading">Domvaro</span>
        </div>
        <p class="loginHelpTextLoading">
          The easiest way to manage all your smart devices, and optimize your home network.
        </p>
      </div>
    </div>
  `,
})
export class LoadingComponent {}
